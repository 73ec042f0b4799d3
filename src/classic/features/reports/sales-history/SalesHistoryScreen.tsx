/*
 * Wraps the sales history in a titled page whose back button closes the screen. A non-empty record
 * id is passed on, and the history then opens that sale's details.
 */
import { Page } from '#classic/kit/layout/Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import { SimpleSalesHistory } from './SimpleSalesHistory.tsx'
import type { HistoryInput } from './screens.ts'

export default function SalesHistoryScreen({ focusRecordId, close }: ScreenProps<HistoryInput>) {
  const t = useTexts(reportTexts)
  return (
    <Page ownScroll testId="sales-history" title={t.history} onBack={close}>
      <SimpleSalesHistory {...(focusRecordId && { focusRecordId })} />
    </Page>
  )
}
