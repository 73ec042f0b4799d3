import type { IsoDay } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'

interface Sale {
  readonly category: string
  readonly size?: string | undefined
  readonly day: IsoDay
}

/** What the photos are for: category, size and day. */
export function saleWords({ category, size, day }: Sale, dayPattern: string): string[] {
  return [category.toLowerCase() === 'beer' ? 'Beer' : 'Whisky', ...(size ? [size] : []), formatDate(day, dayPattern)]
}
