import type { Product } from '#data/stock/products/Product.ts'
import { purchaseItem, type SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import type { OrphanGatePassRow } from '#data/stock/smart-purchase/SmartPurchaseResult.ts'
import { sizeMl as readSizeMl } from '#data/stock/stock/bottleSize.ts'

/** So many bottles stand in a case, as a rule. */
export const bottlesPerCaseForSize = (sizeMl: number): number => {
  if (sizeMl >= 750) return 12
  if (sizeMl >= 375) return 24
  return sizeMl >= 90 && sizeMl < 180 ? 96 : 48
}

interface Chosen {
  readonly productId: string
  readonly name: string
  /** Missing when the screen doesn't know it. */
  readonly product: Product | undefined
  readonly stock: number | undefined
  readonly rowNumber: number
}

/** A row of the gate pass as one of the bill. */
export function gatePassRow(orphan: OrphanGatePassRow, chosen: Chosen): SmartPurchaseItem {
  const { brandName, cases, bottles: counted, dutyFee } = orphan
  const { productId, name, product, stock, rowNumber } = chosen
  const sizeMl = orphan.sizeMl >= 1 ? orphan.sizeMl : readSizeMl(product?.size ?? '')
  const usual = bottlesPerCaseForSize(sizeMl)
  const bottles = counted >= 1 ? counted : Math.max(0, cases) * usual
  const isWhole = cases >= 1 && counted >= 1
  const bottlesPerCase = isWhole ? Math.min(96, Math.max(1, Math.trunc(counted / cases))) : usual
  const cost = product?.costPrice ?? 0
  return purchaseItem({
    rowNumber,
    brandName,
    size: `${sizeMl}ml`,
    sizeMl,
    category: product?.category?.name ?? '',
    quantityUnit: cases >= 1 ? 'cases' : 'bottles',
    quantityRaw: cases >= 1 ? cases : bottles,
    bottlesPerCase,
    quantityBottles: bottles || undefined,
    // No paper has an amount for it: corrected bottles cost the same each.
    ratePerBottle: cost,
    ratePerCase: cost * bottlesPerCase,
    productId,
    userAddedProductId: productId,
    matchedBrandName: name,
    matchedDisplayName: name,
    userAddedBrandName: name,
    matchConfidence: 0.95,
    status: 'matched',
    onboardingTier: 'matched',
    dbCostPrice: product?.costPrice,
    currentStock: stock,
    dutyFee,
    dutyPerBottle: dutyFee > 0 && bottles > 0 ? dutyFee / bottles : 0,
  })
}
