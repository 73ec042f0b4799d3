import { type Language, languageTags } from '#core/config/languages.ts'
import { daysBetween, phoneToday } from '#core/time/businessDay.ts'
import { dateFormat } from '#core/time/dateFormat.ts'

const TIME = { hour: 'numeric', minute: '2-digit', hour12: true } as const
const DAY = { day: 'numeric', month: 'short' } as const

/** When a chat last spoke, as short as can be: the time of today, else the day. By the phone's own calendar. */
export function activityLabel(when: Date | undefined, now: Date, language: Language, yesterday: string): string {
  if (!when) return ''
  const daysAgo = daysBetween(phoneToday(when), phoneToday(now))
  if (daysAgo === 1) return yesterday
  const isThisYear = when.getFullYear() === now.getFullYear()
  const parts = daysAgo === 0 ? TIME : isThisYear ? DAY : { ...DAY, year: 'numeric' as const }
  return dateFormat(`${languageTags[language]}-IN`, parts).format(when)
}
