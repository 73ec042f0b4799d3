import type { Bhasha } from '#l10n/Bhasha.ts'
import type { CashCountState, CountStatus } from './CashCountState.ts'

const STATUS: Readonly<Record<CountStatus, string>> = {
  draft: 'count.draft',
  saving: 'count.saving',
  storage_error: 'count.storage_error',
  unavailable: 'count.unavailable',
  connection_error: 'count.connection_error',
}

/** How the count stands, in words. */
export const statusText = ({ configText }: Bhasha, { status, receipt }: CashCountState): string =>
  configText(receipt ? 'count.saved' : STATUS[status])

/** "Business date: 2026-01-14 · Night cash" */
export const dayAndPurpose = ({ configText }: Bhasha, { draft: { businessDate, purpose } }: CashCountState): string =>
  `${configText('count.date')}: ${businessDate} · ${configText(purpose === 'day' ? 'count.day' : 'count.night')}`
