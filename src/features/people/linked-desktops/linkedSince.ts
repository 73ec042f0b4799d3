import { readDateTime } from '#core/time/readTime.ts'
import type { Dates } from '#l10n/dates/dates.ts'

/** "05-09-2025 14:05" on this phone's clock; "" for what is no time. */
export function linkedSince(text: string, { date }: Dates): string {
  const time = readDateTime(text)
  return time ? date(time, 'dd-MM-yyyy HH:mm') : ''
}
