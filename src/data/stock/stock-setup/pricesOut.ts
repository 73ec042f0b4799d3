/** Prices that leave the phone. */
export interface PricesOut {
  /** Put right by hand. It goes by itself: with the bottles it would set back a colleague's. */
  readonly changed?: number
  /** The first one of its goods, along with the bottles. */
  readonly first?: number
}

interface PriceOf {
  /** The row's goods are in the shop already. */
  readonly isKnown: boolean
  /** What the books have for them; undefined when nobody can say. */
  readonly books: number | undefined
  readonly typed: number | undefined
  readonly shown: number
}

export function pricesOut({ isKnown, books, typed, shown }: PriceOf): PricesOut {
  if (isKnown && typed && typed !== books) return { changed: typed }
  // A price that was read may be another bottle's: it never takes the place of one that is there, or may be.
  const isFirst = !isKnown || books === 0
  return isFirst && shown > 0 ? { first: shown } : {}
}
