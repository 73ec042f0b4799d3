import { isWhole, shortSize } from '#data/stock/stock/bottleSize.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'

/** Under which size a bottle is added up: all beer together, "750 ML" as "750ml". */
export function sizeBucket(category: string, size: string): string {
  if (isBeer(category)) return 'Beer'
  const key = shortSize(size)
  return isWhole(key) ? `${key}ml` : key || '—'
}
