import { Chats } from '../chat/Chats.ts'
import type { World } from '../World.ts'
import { type DailySale, DailySales } from './DailySales.ts'

/** Brings a sheet into the books, of which its group hears; or refuses it. */
export function approveSheet(world: World, sale: DailySale): void {
  world.get(DailySales).approve(sale)
  const group = world.get(Chats).groups.find(({ form }) => form.shopId === sale.shopId && form.profile === 'sales')
  if (!group) return
  world.get(Chats).post(group, {
    kind: 'system',
    body: 'Sale manzoor ho gayi',
    message_key: 'sale_sheet_approved',
    params: { amount: sale.amount },
    metadata: { record_id: sale.id },
  })
}
