import { toPaise } from '#core/money/rupees.ts'
import type { CrossValFlag, SmartPurchaseItem } from './SmartPurchaseItem.ts'

/** What a row stands for once the user's decisions count. Every card, filter and booking takes it from here. */
export function rowValues(row: SmartPurchaseItem) {
  /** In bottles. */
  const quantity = row.userQuantity ?? row.quantityBottles
  const amount = row.userAmount ?? row.amount
  /** 0 when the bill doesn't tell. */
  const amountCostPerBottle = amount > 0 && quantity >= 1 ? toPaise(amount / quantity) / 100 : 0
  const costPerBottle = row.userCostPrice ?? (amountCostPerBottle || positive(row.dbCostPrice) || row.ratePerBottle)
  const picked = row.alternativeMatches[row.userSelectedIndex]
  return {
    quantity,
    amount,
    amountCostPerBottle,
    costPerBottle,
    dutyPerBottle: row.userDutyFee ?? row.dutyPerBottle,
    resolvedProductId: row.userSkipped ? undefined : (row.userAddedProductId ?? picked?.productId ?? row.productId),
    resolvedDisplayName: nameOf(row, picked?.brandName),
    /** The user has picked, mapped or skipped it. Only uncertain rows need that. */
    isResolved: row.userSelectedIndex >= 0 || row.userSkipped || row.userAddedProductId !== undefined,
    isCostAboveMrp: (positive(row.masterMrp) ?? Number.POSITIVE_INFINITY) < costPerBottle,
  }
}

function nameOf(row: SmartPurchaseItem, picked: string | undefined): string {
  if (row.userSkipped) return row.brandName
  if (row.userAddedProductId !== undefined) return row.userAddedBrandName ?? row.brandName
  return picked ?? row.matchedBrandName ?? row.brandName
}

const positive = (value: number | undefined) => (value !== undefined && value > 0 ? value : undefined)

/** The name as which the row is booked. */
export function billOrGatePassName(row: SmartPurchaseItem): string {
  const promoted = row.promotedGatePassBrand && row.crossValFlags.find(hasOtherBrand)
  return promoted ? promoted.gatePassValue : rowValues(row).resolvedDisplayName
}

export const hasOtherBrand = ({ kind, gatePassValue }: CrossValFlag): boolean =>
  kind === 'brand_disagreement' && gatePassValue !== ''

/** The shop has no such product yet. */
export const isNewToShop = ({ onboardingTier = '' }: SmartPurchaseItem): boolean =>
  ['matched_other_shop', 'master_create_shop_product', 'fully_new'].includes(onboardingTier)

/** The bill asks for more or less than the shop has paid before. Exactly 1 % is no difference. */
export function costDiffersFromLast({ dbCostPrice = 0, ratePerBottle }: SmartPurchaseItem): boolean {
  const [last, now] = [toPaise(dbCostPrice), toPaise(ratePerBottle)]
  return last !== 0 && now !== 0 && Math.abs(now - last) * 100 > Math.abs(last)
}
