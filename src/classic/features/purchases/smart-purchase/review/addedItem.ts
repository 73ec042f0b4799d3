import { purchaseItem, type SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'

export interface QuantityAndCost {
  /** In bottles. */
  readonly quantity: number
  /** In rupees, of one bottle; undefined when nobody has said it: a 0 came free. */
  readonly cost: number | undefined
}

export interface Addition extends QuantityAndCost {
  readonly productId: string
  readonly name: string
  readonly size: string
  readonly sizeMl: number
}

/** Goods that came with the bill and that the reading has missed. */
export const addedPurchaseItem = ({ productId, name, size, sizeMl, quantity, cost }: Addition): SmartPurchaseItem =>
  purchaseItem({
    brandName: name,
    size,
    sizeMl,
    quantityBottles: quantity,
    userQuantity: quantity,
    ratePerBottle: cost ?? 0,
    userCostPrice: cost,
    amount: (cost ?? 0) * quantity,
    status: 'matched',
    userAddedProductId: productId,
    userAddedBrandName: name,
  })
