import { formatDate } from '#core/time/dateText.ts'
import { readDateTime } from '#core/time/readTime.ts'

/** "5/3 16:07:09"; a text that is no time stays as it is. */
export function logTime(time: string | Date): string {
  const read = typeof time === 'string' ? readDateTime(time) : time
  return read ? formatDate(read, 'd/M HH:mm:ss') : String(time)
}
