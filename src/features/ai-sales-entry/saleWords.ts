import { formatDate } from '#core/time/dateText.ts'
import type { AiEntryInput } from './AiEntryState.ts'

/** What the photos are for: category, size and day. */
export function saleWords({ category, size, date }: AiEntryInput, dayPattern: string): string[] {
  return [category === 'Beer' ? 'Beer' : 'Whisky', ...(size ? [size] : []), formatDate(date, dayPattern)]
}
