import { compareText } from '#core/text/compareText.ts'
import { inSizeOrder } from './bottleSize.ts'
import { goodsText, searchGoods } from './findGoods.ts'
import { isLow, type Stock } from './Stock.ts'

/** A tap on a chip shows beer and wine alone, all others, or what runs low. */
export type StockChip = 'beer_wine' | 'baaki' | 'कम'

const CHIPS: Readonly<Record<StockChip, (row: Stock) => boolean>> = {
  beer_wine: ({ isBeerOrWine }) => isBeerOrWine,
  baaki: ({ isBeerOrWine }) => !isBeerOrWine,
  कम: isLow,
}

/** A row with all that a search finds it by. */
export type ShelfRow = Stock & { readonly searched: string }

/** By name, then by size. Those without a name get one, so that a search finds them by what stands there. */
export const inNameOrder = (rows: readonly Stock[], unnamed: string): ShelfRow[] =>
  rows
    .map((row) => {
      const name = row.name || unnamed
      return {
        row: { ...row, name, searched: goodsText(row.size, name, row.brand) },
        key: name.toLowerCase(),
      }
    })
    .sort((a, b) => compareText(a.key, b.key) || compareText(a.row.size, b.row.size))
    .map(({ row }) => row)

/** A shop without beer gets no chip for it. */
export const chipsFor = (rows: readonly Stock[]): StockChip[] =>
  (Object.keys(CHIPS) as StockChip[]).filter((chip) => rows.some(CHIPS[chip]))

export const rowsOfChip = (rows: readonly ShelfRow[], chip: StockChip | undefined): readonly ShelfRow[] =>
  chip ? rows.filter(CHIPS[chip]) : rows

/** The sizes that the shop has, as chips. */
export const sizesOf = (rows: readonly Stock[]): readonly string[] =>
  [...new Set(rows.map(({ measure }) => measure))].filter(Boolean).sort(inSizeOrder)

export function findRows(rows: readonly ShelfRow[], size: string | undefined, typed: string): readonly ShelfRow[] {
  const isMeant = searchGoods(typed)
  return rows.filter((row) => (!size || row.measure === size) && isMeant(row.searched))
}

export function totalsOf(rows: readonly Stock[]) {
  const changedAt = rows.reduce((latest, row) => Math.max(latest, row.updatedAt?.getTime() ?? 0), 0)
  return {
    /** Those that are there: what is below zero takes none away. */
    bottles: rows.reduce((sum, { quantity }) => sum + Math.max(0, quantity), 0),
    changedAt: changedAt > 0 ? new Date(changedAt) : undefined,
  }
}
