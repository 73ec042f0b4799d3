import { shortSize } from '#data/stock/stock/bottleSize.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'

/** Under which size a bottle is added up: all beer together, "750 ML" as "750ml". */
export const sizeBucket = (category: string, size: string): string =>
  isBeer(category) ? 'Beer' : shortSize(size).replace(/^\d+$/, '$&ml') || '—'
