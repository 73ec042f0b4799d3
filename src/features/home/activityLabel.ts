import { phoneToday } from '#core/time/businessDay.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import { formatDayLabel, nearDay } from '#l10n/dates/dayText.ts'
import type { dateTexts } from '#l10n/dates/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'

/** When a chat last spoke, as short as can be: the time of today, else the day. By the phone's own calendar. */
export function activityLabel(when: Date | undefined, now: Date, t: TextsOf<typeof dateTexts>): string {
  if (!when) return ''
  const [day, today] = [phoneToday(when), phoneToday(now)]
  return day === today ? formatClock12h(when) : (nearDay(t, day, today) ?? formatDayLabel(t, day, today))
}
