import type { IsoDay } from '#core/time/businessDay.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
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

/** "Business date: 14 January 2026" */
export const dayOfCount = (bhasha: Bhasha, { businessDate }: { readonly businessDate: IsoDay }): string =>
  `${bhasha.configText('count.date')}: ${formatDayMonthYear(bhasha.of(dateTexts), businessDate)}`

/** "Business date: 14 January 2026 · Night cash" */
export const dayAndPurpose = (bhasha: Bhasha, { draft }: CashCountState): string =>
  `${dayOfCount(bhasha, draft)} · ${bhasha.configText(draft.purpose === 'day' ? 'count.day' : 'count.night')}`
