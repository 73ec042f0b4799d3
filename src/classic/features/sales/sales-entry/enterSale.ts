import { aiSalesEntryScreen } from '#classic/features/sales/ai-sales-entry/screens.ts'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import { open } from '#kit/stack/open.tsx'
import type { SetupState } from './SetupState.ts'
import { dailySalesEntryScreen } from './screens.ts'

/** Opens the entry that was chosen: by photos, or typed. Who would rather type can change there. */
export async function enterSale({ mode, day }: SetupState, kind: SaleKind, range?: string) {
  const size = range && { size: range }
  const end = mode === 'ai' ? await open(aiSalesEntryScreen, { category: kind, date: day, ...size }) : 'switch_manual'
  return end === 'switch_manual' ? open(dailySalesEntryScreen, { kind, day, ...(range && { range }) }) : end
}
