/*
 * Gathers sale lines into groups by brand or by size, with bottles and rupees summed for each.
 * Both groupings run through one function and differ only in key and label. A group keeps its
 * lines, so those of a brand can be grouped again by size.
 */
import { brandKey, brandLabel, sizeKey, type V2SaleLine } from '#data/sales/V2SaleLine.ts'

export interface SaleSum {
  readonly quantity: number
  /** In rupees. */
  readonly amount: number
}

/** The lines of a brand, or of one size of it. */
export interface SaleGroup extends SaleSum {
  readonly key: string
  /** "" for goods without a brand, or without a size. */
  readonly label: string
  readonly lines: readonly V2SaleLine[]
}

export const brandsOf = (lines: readonly V2SaleLine[]) => groupsBy(lines, brandKey, brandLabel)
export const sizesOf = (lines: readonly V2SaleLine[]) => groupsBy(lines, sizeKey, ({ item }) => item.size)

function groupsBy(
  lines: readonly V2SaleLine[],
  keyOf: (line: V2SaleLine) => string,
  labelOf: (line: V2SaleLine) => string,
): readonly SaleGroup[] {
  // A group exists only once a line has its key, so the first line can lend the label. Equal
  // labels stay in order of first appearance.
  return [...Map.groupBy(lines, keyOf)]
    .map(([key, lines]) => ({
      key,
      label: labelOf(lines[0]!),
      lines,
      ...sumOf(lines.map(({ item }) => ({ quantity: item.quantity, amount: item.totalAmount }))),
    }))
    .map((group) => ({ group, order: group.label.toLowerCase() }))
    .sort((a, b) => (a.order < b.order ? -1 : a.order > b.order ? 1 : 0))
    .map(({ group }) => group)
}

export const sumOf = (parts: readonly SaleSum[]): SaleSum =>
  parts.reduce<SaleSum>((sum, part) => ({ quantity: sum.quantity + part.quantity, amount: sum.amount + part.amount }), {
    quantity: 0,
    amount: 0,
  })
