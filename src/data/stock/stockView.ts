import { bottleSize, inSizeOrder } from './bottleSize.ts'
import type { StockPankti } from './StockPankti.ts'

/** What a chip leaves: beer and wine, the others, what runs low. */
export type StockChip = 'beer_wine' | 'baaki' | 'कम'

export interface StockChoice {
  readonly chip?: StockChip | undefined
  readonly size?: string | undefined
  readonly search: string
}

const CHIPS: Readonly<Record<StockChip, (row: StockPankti) => boolean>> = {
  beer_wine: ({ isBeerOrWine }) => isBeerOrWine,
  baaki: ({ isBeerOrWine }) => !isBeerOrWine,
  कम: ({ isLow }) => isLow,
}

/** By name, then by size. Those without a name get one, so that a search finds them by what stands there. */
export const inNameOrder = (rows: readonly StockPankti[], unnamed: string): StockPankti[] =>
  rows
    .map((row) => (row.name ? row : { ...row, name: unnamed }))
    .map((row) => ({ row, key: row.name.toLowerCase() }))
    .sort((a, b) => compare(a.key, b.key) || compare(a.row.size, b.row.size))
    .map(({ row }) => row)

const compare = (a: string, b: string): number => (a < b ? -1 : a > b ? 1 : 0)

/** Those that would leave something. */
export const chipsFor = (rows: readonly StockPankti[]): StockChip[] =>
  (Object.keys(CHIPS) as StockChip[]).filter((chip) => rows.some(CHIPS[chip]))

/** The rows that a shopkeeper has asked for, and the sizes that he may ask for next. */
export function stockView(all: readonly StockPankti[], { chip, ...choice }: StockChoice) {
  const ofChip = chip ? all.filter(CHIPS[chip]) : all
  const sizes = [...new Set(ofChip.flatMap((row) => (row.size ? bottleSize(row.size) : [])))].sort(inSizeOrder)
  // A size that this chip hasn't got waits until another one has it.
  const size = sizes.find((one) => one === choice.size)
  const search = choice.search.trim().toLowerCase()
  const rows = ofChip.filter(
    (row) =>
      (!size || bottleSize(row.size) === size) &&
      (!search || [row.name, row.brand, row.size].some((text) => text.toLowerCase().includes(search))),
  )
  return { sizes, size, rows, ...totalsOf(rows) }
}

function totalsOf(rows: readonly StockPankti[]) {
  const changes = rows.flatMap(({ changedAt }) => changedAt?.getTime() ?? [])
  return {
    /** Those that are there: what is below zero takes none away. */
    bottles: rows.reduce((sum, { quantity }) => sum + Math.max(0, quantity), 0),
    changedAt: changes.length > 0 ? new Date(changes.reduce((a, b) => Math.max(a, b))) : undefined,
  }
}
