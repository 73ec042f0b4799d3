interface StockedRow {
  readonly productId?: string | undefined
  readonly openingStock: number | undefined
  readonly closingStock: number | undefined
}

/**
 * The bottles that the shelves of some rows had before a sale, or have after it. "—" while one of them isn't known: 0 would
 * read as an empty shelf. Several rows may be of one product: its shelf counts once.
 */
export function stockOfRows(rows: readonly StockedRow[], field: 'openingStock' | 'closingStock'): number | '—' {
  const products = Map.groupBy(rows, (row) => row.productId || row)
  return [...products.values()].reduce<number | '—'>((sum, same) => {
    const stock = same.length > 1 ? sharedStock(same)?.[field] : same[0]![field]
    return sum === '—' || stock === undefined ? '—' : sum + stock
  }, 0)
}

/** Each row tells what stood there before the sale, less its own bottles. */
function sharedStock(rows: readonly StockedRow[]) {
  let [opening, gone] = [Number.NEGATIVE_INFINITY, 0]
  for (const { openingStock, closingStock } of rows) {
    if (openingStock === undefined || closingStock === undefined) return undefined
    opening = Math.max(opening, openingStock)
    gone += openingStock - closingStock
  }
  return { openingStock: opening, closingStock: opening - gone }
}
