import { type Language, languageTags } from '#core/config/languages.ts'
import { daysBetween, phoneToday } from '#core/time/businessDay.ts'

const formats = new Map<string, Intl.DateTimeFormat>()

/** Making one takes longer than using it a thousand times. */
function format(when: Date, language: Language, parts: 'time' | 'day' | 'year'): string {
  const key = `${language} ${parts}`
  let known = formats.get(key)
  if (!known) {
    known = new Intl.DateTimeFormat(`${languageTags[language]}-IN`, {
      ...(parts === 'time' ? { hour: 'numeric', minute: '2-digit', hour12: true } : { day: 'numeric', month: 'short' }),
      ...(parts === 'year' && { year: 'numeric' }),
    })
    formats.set(key, known)
  }
  return known.format(when)
}

/** When a chat last spoke, as short as can be: the time of today, else the day. By the phone's own calendar. */
export function activityLabel(when: Date | undefined, now: Date, language: Language, yesterday: string): string {
  if (!when) return ''
  const daysAgo = daysBetween(phoneToday(when), phoneToday(now))
  if (daysAgo === 0) return format(when, language, 'time')
  if (daysAgo === 1) return yesterday
  return format(when, language, when.getFullYear() === now.getFullYear() ? 'day' : 'year')
}
