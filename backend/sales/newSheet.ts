import { Chats } from '../chat/Chats.ts'
import type { World } from '../World.ts'
import type { DailySale } from './DailySales.ts'
import { totalsOf } from './sheetLines.ts'

/** Tells the shop's sales group of a sheet that waits for approval. false: there is no such group. */
export function tellOfSheet(world: World, sale: DailySale): boolean {
  const chats = world.get(Chats)
  const group = chats.groups.find(({ form }) => form.shopId === sale.shopId && form.profile === 'sales')
  if (!group) return false
  const toLookAt = sale.lines.filter(({ doubt }) => doubt).length
  chats.post(group, {
    kind: 'system',
    body: 'Sale मंज़ूरी ke liye taiyaar hai',
    message_key: 'sale_sheet_pending_approval',
    params: { amount: sale.amount, bottles: totalsOf(sale.lines).qty, review_count: toLookAt, no_stock_count: 0 },
    metadata: { record_id: sale.id },
  })
  return true
}
