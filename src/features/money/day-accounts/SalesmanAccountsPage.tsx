/*
 * Puts V2SalesmanKhate into a scrolling page headed by the shop's name. The back button gets
 * close; all other props go on to the content unchanged, so what the content needs must be in
 * OwnAccounts.
 */
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { HeadedScroll } from '#kit/layout/HeadedScroll.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { OwnAccounts } from './screens.ts'
import V2SalesmanKhate from './V2SalesmanKhate.tsx'

export default function SalesmanAccountsPage({ close, ...given }: ScreenProps<OwnAccounts>) {
  const { myDayReport } = useTexts(dayReportTexts)
  return (
    <V2Page ownScroll title={myDayReport} subtitle={given.shop.name} onBack={close}>
      <HeadedScroll head={false} testId="v2-skhate">
        <V2SalesmanKhate {...given} />
      </HeadedScroll>
    </V2Page>
  )
}
