import { purchaseItem, type SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'

export interface QuantityAndCost {
  /** In bottles. */
  readonly quantity: number
  /** In rupees, of one bottle. */
  readonly cost: number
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
    ratePerBottle: cost,
    userCostPrice: cost,
    amount: cost * quantity,
    status: 'matched',
    userAddedProductId: productId,
    userAddedBrandName: name,
  })
