import { formatExactRupees } from '#core/money/rupees.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { costDiffersFromLast, rowValues } from './rowValues.ts'
import type { SmartPurchaseItem } from './SmartPurchaseItem.ts'
import type { billReadingTexts } from './texts/index.ts'

type Texts = TextsOf<typeof billReadingTexts>

/** What the reading knows of a product that is entered by hand. */
export interface AIPurchaseItemMeta {
  /** From 0 to 1. */
  readonly confidence: number
  /** In rupees; 0 when the bill doesn't tell. */
  readonly dutyPerBottle: number
  readonly notes: readonly string[]
}

export interface HandedRows {
  /** Bottles by product id. */
  readonly quantities: ReadonlyMap<string, number>
  readonly meta: ReadonlyMap<string, AIPurchaseItemMeta>
}

/** The rows for whoever enters the purchase by hand: all bottles that have a product, those of one product together. */
export function handOver(t: Texts, rows: readonly SmartPurchaseItem[]): HandedRows {
  const quantities = new Map<string, number>()
  const meta = new Map<string, AIPurchaseItemMeta>()
  for (const row of rows) {
    const { quantity, resolvedProductId: id, dutyPerBottle } = rowValues(row)
    if (!id || quantity <= 0) continue
    const before = meta.get(id)
    quantities.set(id, (quantities.get(id) ?? 0) + quantity)
    meta.set(id, {
      confidence: Math.min(row.matchConfidence, before?.confidence ?? 1),
      dutyPerBottle: dutyPerBottle || (before?.dutyPerBottle ?? 0),
      notes: [...missingOf(t, row), ...(before?.notes ?? []), ...notesOf(t, row)],
    })
  }
  return { quantities, meta }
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
  const { status } = row
  const { costPerBottle, lastCost = 0 } = rowValues(row)
  return [
    ...(costDiffersFromLast(row) ? [t.costDiffers(formatExactRupees(costPerBottle), formatExactRupees(lastCost))] : []),
    ...(status === 'low_confidence' ? [t.wasUnsure] : []),
    ...(status === 'ambiguous' ? [t.wasAmbiguous] : []),
    ...(status === 'not_found' && row.userAddedProductId !== undefined
      ? [t.mapped(row.brandName, row.userAddedBrandName ?? '')]
      : []),
    ...row.warnings,
  ]
}
