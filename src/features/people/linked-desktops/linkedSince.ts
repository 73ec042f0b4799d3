import { formatDate } from '#core/time/dateText.ts'
import { readDateTime } from '#core/time/readTime.ts'

/** "05-09-2025 14:05" on this phone's clock; "" for what is no time. */
export function linkedSince(text: string): string {
  const time = readDateTime(text)
  return time ? formatDate(time, 'dd-MM-yyyy HH:mm') : ''
}
