/*
 * Puts a count's status, business date and purpose into the user's language, reading them from
 * CashCountState and changing nothing. isOfLastNight() decides whether the draft belongs to the
 * evening before; pastMidnight() only words that and doesn't check it, so a caller has to ask
 * first. With evening on the 14th and today on the 15th, a draft of the 14th is of last night, and
 * one moved to the 15th isn't.
 */
import type { IsoDay } from '#core/time/businessDay.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { formatDayMonth, formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import type { CashCountState, CountStatus } from './CashCountState.ts'

/**
 * Typed as a full Record, so a new CountStatus doesn't compile until it has its words here.
 */
const STATUS: Readonly<Record<CountStatus, string>> = {
  draft: 'count.draft',
  saving: 'count.saving',
  storage_error: 'count.storage_error',
  unavailable: 'count.unavailable',
  connection_error: 'count.connection_error',
}

/** How the count stands, in words. */
export const countStatus = ({ configText }: Bhasha, { status, receipt }: CashCountState): string =>
  configText(receipt ? 'count.saved' : STATUS[status])

/** "Business date: 14 January 2026" */
export const dayOfCount = (bhasha: Bhasha, { businessDate }: { readonly businessDate: IsoDay }): string =>
  `${bhasha.configText('count.date')}: ${formatDayMonthYear(bhasha.of(dateTexts), businessDate)}`

/** Past midnight, and still for the evening before. */
export const isOfLastNight = ({ draft, today, evening }: CashCountState): boolean =>
  evening !== today && draft.businessDate === evening

/** "It is past midnight: this still counts for 14 January." */
export const pastMidnight = (bhasha: Bhasha, { draft }: CashCountState): string =>
  bhasha.of(cashTexts).pastMidnight(formatDayMonth(bhasha.of(dateTexts), draft.businessDate))

/** "Business date: 14 January 2026 · Night cash" */
export const dayAndPurpose = (bhasha: Bhasha, { draft }: CashCountState): string =>
  `${dayOfCount(bhasha, draft)} · ${bhasha.configText(draft.purpose === 'day' ? 'count.day' : 'count.night')}`
