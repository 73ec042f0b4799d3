import { formatExactRupees, toPaise } from '#core/money/rupees.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { costDiffersFromLast, isNotFound, rowValues } from './rowValues.ts'
import type { SmartPurchaseItem } from './SmartPurchaseItem.ts'
import type { billReadingTexts } from './texts/index.ts'

type Texts = TextsOf<typeof billReadingTexts>

/** What the reading knows of a product that is entered by hand. */
export interface AIPurchaseItemMeta {
  /** From 0 to 1. */
  readonly confidence: number
  /** Of one bottle, in rupees, as the duty is; undefined when nobody knows. */
  readonly costPrice: number | undefined
  /** Of all its bottles, as the bill says: a cost that is rounded times them would be some paise off. */
  readonly amount: number | undefined
  /** 0 when the bill doesn't tell. */
  readonly dutyPerBottle: number
  readonly notes: readonly string[]
}

export interface HandedRows {
  /** Bottles by product id. */
  readonly quantities: ReadonlyMap<string, number>
  readonly meta: ReadonlyMap<string, AIPurchaseItemMeta>
}

/** The rows for whoever enters the purchase by hand: all bottles that have a product, those of one product together. */
export function handOver(t: Texts, all: readonly SmartPurchaseItem[]): HandedRows {
  const rows = all.filter((row) => rowValues(row).resolvedProductId && bottlesOf([row]) > 0)
  const products = [...Map.groupBy(rows, (row) => rowValues(row).resolvedProductId ?? '')]
  return {
    quantities: new Map(products.map(([id, own]) => [id, bottlesOf(own)])),
    meta: new Map(
      products.map(([id, own]) => [
        id,
        {
          confidence: Math.min(...own.map(({ matchConfidence }) => matchConfidence)),
          ...costOf(own),
          dutyPerBottle: own.map((row) => rowValues(row).dutyPerBottle).findLast((duty) => duty > 0) ?? 0,
          notes: [...own.flatMap((row) => missingOf(t, row)), ...own.flatMap((row) => notesOf(t, row))],
        },
      ]),
    ),
  }
}

const bottlesOf = (rows: readonly SmartPurchaseItem[]): number =>
  rows.reduce((sum, row) => sum + (rowValues(row).quantity ?? 0), 0)

function costOf(rows: readonly SmartPurchaseItem[]): Pick<AIPurchaseItemMeta, 'costPrice' | 'amount'> {
  const isTold = (row: SmartPurchaseItem) => rowValues(row).cameFree || rowValues(row).costPerBottle > 0
  const told = rows.filter(isTold)
  const worth = told.reduce((sum, row) => sum + toPaise(rowValues(row).worth), 0)
  return {
    costPrice: told.length > 0 ? Math.round(worth / bottlesOf(told)) / 100 : undefined,
    amount: told.length === rows.length ? worth / 100 : undefined,
  }
}

/** A purchase that is typed can't report them, so whoever types it has to know: it stands first. */
function missingOf(
  t: Texts,
  { userShortReceivedQty: short, userLeakageQty: broken }: SmartPurchaseItem,
): readonly string[] {
  const missing = [short > 0 && t.shortBottles(short), broken > 0 && t.brokenBottles(broken)].filter(Boolean)
  return missing.length > 0 ? [t.notWhole(missing.join(', '))] : []
}

function notesOf(t: Texts, row: SmartPurchaseItem): readonly string[] {
  const { status, userAddedProductId } = row
  const { costPerBottle, lastCost = 0 } = rowValues(row)
  return [
    ...(costDiffersFromLast(row) ? [t.costDiffers(formatExactRupees(costPerBottle), formatExactRupees(lastCost))] : []),
    ...(status === 'low_confidence' ? [t.wasUnsure] : []),
    ...(status === 'ambiguous' ? [t.wasAmbiguous] : []),
    ...(isNotFound(row) && userAddedProductId !== undefined
      ? [t.mapped(row.brandName, row.userAddedBrandName ?? '')]
      : []),
    ...row.warnings,
  ]
}
