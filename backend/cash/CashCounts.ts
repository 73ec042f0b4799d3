/*
 * Checks a count of cash against the group's shop, posts it to the chat and keeps a receipt. The
 * message is posted first because the receipt carries its id, while both share one receipt id made
 * beforehand. Nothing here touches the cash book, so a count that differs from the balance changes
 * nobody's holding.
 */
import { readIsoDay } from '#core/time/businessDay.ts'
import { refuse } from '../answers.ts'
import { Chats } from '../chat/Chats.ts'
import type { Group } from '../chat/Group.ts'
import { fullName, type Person } from '../people/People.ts'
import type { World } from '../World.ts'
import { areNotes, NOTES } from './notes.ts'

type Fields = Readonly<Record<string, unknown>>

/** Counts of cash, of which the group hears. They move no money. */
export class CashCounts {
  readonly receipts: Fields[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    world.shows('cash_counts', () => this.receipts)
  }

  /** The same count, sent again, gets its first receipt. */
  record(me: Person, group: Group, count: Fields): Fields {
    // Looked up before any check, so a repeat gets its receipt even if its other fields have
    // changed, and no second message is posted. The sender is part of the key: two people may use
    // the same client id.
    const known = this.receipts.find((one) => one.client_count_id === count.client_count_id && one.actor_id === me.id)
    if (known) return known
    const { client_count_id, business_date, purpose, shop_id, denominations } = count
    const notes = Object.entries((denominations ?? {}) as Record<string, number>)
    const isWhole = typeof client_count_id === 'string' && (purpose === 'day' || purpose === 'night')
    if (!isWhole || !readIsoDay(business_date) || !notes.length || !areNotes(Object(denominations), NOTES)) {
      refuse(400, { code: 'cash_count_invalid', error: 'This is no whole count' })
    }
    if (!group.form.shopId || shop_id !== group.form.shopId) refuse(403, 'The group belongs to another shop')
    const id = crypto.randomUUID()
    const recorded_at = this.world.clock.now().toISOString()
    // Keys are note values and arrive as strings, hence Number: {"500": 2, "100": 3} gives 1000 +
    // 300 = 1300.
    const total_rupees = notes.reduce((sum, [note, times]) => sum + Number(note) * times, 0)
    const told = { business_date, purpose, total_rupees, denominations, recorded_at, actor_id: me.id }
    const message = this.world.get(Chats).post(group, {
      kind: 'system',
      actor_name: fullName(me),
      body: 'Cash ki ginti darj hui',
      message_key: 'cash_count_recorded',
      metadata: { cash_count_receipt_id: id },
      params: { receipt_id: id, ...told },
    })
    const receipt = {
      id,
      ...told,
      message_id: message.id,
      tenant_id: me.tenantId,
      client_count_id,
      group_id: group.id,
      shop_id,
    }
    this.receipts.push(receipt)
    return receipt
  }
}
