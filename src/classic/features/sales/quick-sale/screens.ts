import type { JsonObject } from '#core/json/JsonFields.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** One photographed receipt becomes a sale of this shop. Answers it as the server tells it. */
export const quickSaleOCRScreen = defineScreen<{ shopId: string }, JsonObject>(() => import(`./QuickSaleOCRScreen.tsx`))
