import type { SaleWork } from '#data/sales/smart-sale/SaleWork.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The rows of a sale that was read; ends with true when it is booked. */
export const smartSaleResultPage = defineScreen<{ work: SaleWork }, boolean>(
  () => import(`./result/SmartSaleResultPage.tsx`),
)
