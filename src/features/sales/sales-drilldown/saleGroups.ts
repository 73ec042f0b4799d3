import { nextTask } from '#core/async/nextTask.ts'
import { sumRupees } from '#core/money/rupees.ts'
import { brandKey, brandLabel, type V2SaleLine } from '#data/sales/sales/V2SaleLine.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { packedSize, sizeLabel } from '#data/stock/stock/bottleSize.ts'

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

/** With its sizes: thousands of lines are too many to be grouped when it is tapped. */
export interface SaleBrand extends SaleGroup {
  readonly sizes: readonly SaleGroup[]
}

export async function brandsOf(lines: readonly V2SaleLine[]): Promise<readonly SaleBrand[]> {
  const brands: SaleBrand[] = []
  for (const brand of groupsBy(lines, brandKey, brandLabel)) {
    await nextTask()
    brands.push({
      ...brand,
      sizes: groupsBy(
        brand.lines,
        ({ item }) => packedSize(item.size).trim().replace(/^\d+$/, '$&ml'),
        ({ item }) => sizeLabel(item.size),
      ),
    })
  }
  return brands
}

function groupsBy(
  lines: readonly V2SaleLine[],
  keyOf: (line: V2SaleLine) => string,
  labelOf: (line: V2SaleLine) => string,
): readonly SaleGroup[] {
  return [...Map.groupBy(lines, keyOf)]
    .map(([key, lines]) => {
      const label = labelOf(lines[0]!)
      return {
        order: label.toLowerCase(),
        group: {
          key,
          label,
          lines,
          ...sumOf(lines.map(({ item: { quantity, totalAmount: amount } }) => ({ quantity, amount }))),
        },
      }
    })
    .sort((a, b) => (a.order < b.order ? -1 : a.order > b.order ? 1 : 0))
    .map(({ group }) => group)
}

export const sumOf = (groups: readonly SaleSum[]): SaleSum => ({
  quantity: bottlesOf(groups),
  amount: sumRupees(groups.map(({ amount }) => amount)),
})
