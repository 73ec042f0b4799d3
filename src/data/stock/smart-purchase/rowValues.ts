import { toPaise } from '#core/money/rupees.ts'
import type { CrossValFlag, PurchaseAlternative, RowDecisions, SmartPurchaseItem } from './SmartPurchaseItem.ts'

/** What a row stands for once the user's decisions count. Every card, filter and booking takes it from here. */
export function rowValues(row: SmartPurchaseItem) {
  /** In bottles; undefined when nobody has read or typed them. */
  const quantity = row.userQuantity ?? row.quantityBottles
  const amount = row.userAmount ?? row.amount
  /** 0 when the bill doesn't tell. */
  const amountCostPerBottle = amount > 0 && quantity && quantity >= 1 ? toPaise(amount / quantity) / 100 : 0
  const picked = row.alternativeMatches[row.userSelectedIndex]
  /** As which it is booked, or would be without the skip. */
  const chosenProductId = row.userAddedProductId ?? picked?.productId ?? row.productId
  /** What the shop has paid for it before. The row itself tells that only of the product which the server has found. */
  const lastCost = positive(
    chosenProductId === row.productId ? row.dbCostPrice : matchOf(row, chosenProductId)?.costPrice,
  )
  /** Nothing is owed for it: the user says so, or the bill. Else a 0 is a price that nobody knows. */
  const cameFree = row.userCostPrice === 0 || (row.isFree && !isPriceSaid(row))
  const costPerBottle = cameFree ? 0 : (row.userCostPrice ?? (amountCostPerBottle || lastCost || row.ratePerBottle))
  return {
    quantity,
    amount,
    /** What is owed for it: where nobody knows the amount, what its bottles cost. */
    worth: amount > 0 ? amount : toPaise((quantity ?? 0) * costPerBottle) / 100,
    amountCostPerBottle,
    cameFree,
    costPerBottle,
    lastCost,
    dutyPerBottle: row.userDutyFee ?? row.dutyPerBottle,
    chosenProductId,
    resolvedProductId: row.userSkipped ? undefined : chosenProductId,
    resolvedDisplayName: nameOf(row, picked?.brandName),
    /** The user has picked, mapped or skipped it. Only uncertain rows need that. */
    isResolved: row.userSelectedIndex >= 0 || row.userSkipped || row.userAddedProductId !== undefined,
    isCostAboveMrp: (positive(row.masterMrp) ?? Number.POSITIVE_INFINITY) < costPerBottle,
  }
}

/** A cost of 0 alone doesn't count: older drafts hold it where the bill shows that the row came free. */
export const isPriceSaid = ({ userAmount, userCostPrice }: RowDecisions): boolean =>
  userAmount !== undefined || Boolean(userCostPrice)

/**
 * What is kept of a typed price. Only one of the two, or they contradict each other once the bottles change: the amount
 * where one is known, as the bill has it, else the cost of one bottle. A 0 is both: the bottles came free.
 */
export function saidPrice(
  row: SmartPurchaseItem,
  price: { readonly amount: number } | { readonly cost: number },
): Pick<RowDecisions, 'userAmount' | 'userCostPrice'> {
  const isOfOne = 'cost' in price
  if ((isOfOne ? price.cost : price.amount) === 0) return { userAmount: 0, userCostPrice: 0 }
  if (!isOfOne) return { userAmount: price.amount, userCostPrice: undefined }
  const { quantity = 0 } = rowValues(row)
  const hasAmount = quantity > 0 && (row.amount > 0 || Boolean(row.userAmount))
  return hasAmount
    ? { userAmount: toPaise(quantity * price.cost) / 100, userCostPrice: undefined }
    : { userAmount: undefined, userCostPrice: price.cost }
}

const matchOf = ({ alternativeMatches }: SmartPurchaseItem, id: string | undefined): PurchaseAlternative | undefined =>
  alternativeMatches.find(({ productId }) => productId === id)

/** What the server says of the product that was chosen; undefined when it hadn't proposed that. */
export const chosenMatch = (row: SmartPurchaseItem) => matchOf(row, rowValues(row).chosenProductId)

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

const FOUND = ['matched', 'low_confidence', 'ambiguous']

/** Also as a status that the app doesn't know: nobody would be told that the row lacks its product. */
export const isNotFound = ({ status, productId }: SmartPurchaseItem): boolean =>
  status.startsWith('not_found') || (!FOUND.includes(status) && !productId)

/** The shop has no such product yet. */
export const isNewToShop = ({ onboardingTier = '' }: SmartPurchaseItem): boolean =>
  ['matched_other_shop', 'master_create_shop_product', 'fully_new'].includes(onboardingTier)

/** The bill asks for more or less than the shop has paid before. Exactly 1 % is no difference. */
export function costDiffersFromLast(row: SmartPurchaseItem): boolean {
  const { lastCost = 0 } = rowValues(row)
  const [last, now] = [toPaise(lastCost), toPaise(row.ratePerBottle)]
  return last !== 0 && now !== 0 && Math.abs(now - last) * 100 > Math.abs(last)
}
