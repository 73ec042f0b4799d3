import { phoneToday } from '#core/time/businessDay.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import { formatDayMonth } from '#l10n/dates/dayText.ts'
import type { dateTexts } from '#l10n/dates/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'

/** "5 March · 4:07 PM" */
export const callTime = (t: TextsOf<typeof dateTexts>, time: Date): string =>
  `${formatDayMonth(t, phoneToday(time))} · ${formatClock12h(time)}`
