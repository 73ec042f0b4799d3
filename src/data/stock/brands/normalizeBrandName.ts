import { sizeInName, sizeMl, withoutSize } from '#data/stock/stock/bottleSize.ts'

/** Two names that read the same by it are one brand: neither the size in it nor capitals tell brands apart. */
export const normalizeBrandName = (name: string): string => withoutSize(name).toLowerCase()

/**
 * The same for one kind of bottle, however its name and size are written: for what has no product of the shop yet. Which
 * of a shop's products are one bottle, `bottleKey` says.
 */
export const namedBottleKey = (name: string, size: string): string =>
  `${normalizeBrandName(name)} ${sizeMl(size || sizeInName(name))}`
