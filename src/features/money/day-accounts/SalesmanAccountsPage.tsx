import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { HeadedScroll } from '#kit/layout/HeadedScroll.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { V2Header } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { OwnAccounts } from './screens.ts'
import V2SalesmanKhate from './V2SalesmanKhate.tsx'

export default function SalesmanAccountsPage({ close, ...given }: ScreenProps<OwnAccounts>) {
  const { myDayReport } = useTexts(dayReportTexts)
  return (
    <Page look="v2" ownScroll top={<V2Header title={myDayReport} subtitle={given.shop.name} onBack={() => close()} />}>
      <HeadedScroll head={false} testId="v2-skhate">
        <V2SalesmanKhate {...given} />
      </HeadedScroll>
    </Page>
  )
}
