import { withoutSize } from '#data/stock/stock/bottleSize.ts'

/** Two names that read the same by it are one brand: neither the size in it nor capitals tell brands apart. */
export const normalizeBrandName = (name: string): string => withoutSize(name).toLowerCase()
