import { refuse } from '../answers.ts'
import { Chats } from '../chat/Chats.ts'
import { fullName, type Person } from '../people/People.ts'
import type { World } from '../World.ts'
import { type DailySale, DailySales } from './DailySales.ts'
import { takeBackMoney } from './settleSheet.ts'

/** Tells it in the shop's sales group. */
function tell(world: World, sale: DailySale, body: string, message_key: string, params: object): void {
  const chats = world.get(Chats)
  const group = chats.groups.find(({ form }) => form.shopId === sale.shopId && form.profile === 'sales')
  if (!group) return
  const metadata = { record_id: sale.id }
  chats.post(group, { kind: 'system', body, message_key, params: { amount: sale.amount, ...params }, metadata })
}

const mark = (world: World, me: Person) => ({ by: fullName(me), at: world.clock.now().toISOString() })

/** Brings a sheet into the books, of which its group hears; or refuses it. */
export function approveSheet(world: World, sale: DailySale, me: Person): void {
  world.get(DailySales).approve(sale, mark(world, me))
  tell(world, sale, 'Sale manzoor ho gayi', 'sale_sheet_approved', {})
}

/** Sends a sheet back to whoever has entered it; its group hears of it. */
export function rejectSheet(world: World, sale: DailySale, me: Person, reason: string): DailySale {
  if (!reason) refuse(422, 'reason is missing')
  if (sale.status !== 'pending') refuse(409, 'This sheet does not wait for approval')
  tell(world, sale, 'Sale radd hui', 'sale_rejected', { items: sale.lines.length, reason, by: fullName(me) })
  return world.get(DailySales).replace(sale, { status: 'rejected', rejection: { reason, ...mark(world, me) } })
}

/** Takes an approved sheet out of the books again, with the money that it brought; its group hears of it. */
export function revertSheet(world: World, sale: DailySale, me: Person, reason: string): void {
  world.get(DailySales).takeBack(sale)
  takeBackMoney(world, sale)
  tell(world, sale, 'Sale dobara kholi gayi', 'sale_reverted', { by: fullName(me), reason })
}
