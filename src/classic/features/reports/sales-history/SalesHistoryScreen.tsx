import { Page } from '#kit/layout/Page.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { SimpleSalesHistory } from './SimpleSalesHistory.tsx'
import type { HistoryInput } from './screens.ts'

export default function SalesHistoryScreen({ focusRecordId, close }: ScreenProps<HistoryInput>) {
  return (
    <Page look="older" ownScroll testId="sales-history" top={<CustomAppBar title="History" onBack={() => close()} />}>
      <SimpleSalesHistory {...(focusRecordId && { focusRecordId })} />
    </Page>
  )
}
