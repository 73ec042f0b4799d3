import { toPaise } from '#core/money/rupees.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { refuse } from '../answers.ts'
import { People, type Person } from '../people/People.ts'
import { type DailySale, paidOf } from '../sales/DailySales.ts'
import type { World } from '../World.ts'
import { demoLedgers } from './demoLedgers.ts'

/** Cash came into somebody's hands, or left them. */
export interface CashEntry {
  readonly id: string
  readonly person: Person
  readonly shopId: string
  readonly at: Date
  /** To which it belongs, when that isn't the one on which it moved: a sale is mostly closed the next morning. */
  readonly day?: IsoDay
  /** In rupees; below zero when it left. */
  readonly amount: number
  /** "sale", "collection_given", "submission" … */
  readonly type: string
  readonly description?: string
  /** A person, or the name of what isn't one. */
  readonly counterparty?: Person | string
  readonly messageKey?: string
  readonly params?: Readonly<Record<string, unknown>>
  readonly about?: { readonly type: string; readonly id: string }
  /** The sale sheet that has brought it, or takes it back. */
  readonly sheetId?: string
}

export type NewCashEntry = Omit<CashEntry, 'id' | 'at'> & Partial<CashEntry>

type Taken = Omit<NewCashEntry, 'person' | 'shopId' | 'amount'>

/** All cash in all hands. Whatever moves cash writes here, and what somebody holds is the sum of his entries. */
export class CashBook {
  /** Oldest first. */
  readonly entries: CashEntry[] = []
  /** Whose balance nobody has confirmed, by shop. */
  readonly unconfirmed: { person: Person; shopId: string; since: string; reason: string }[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    demoLedgers(world, this)
    world.shows('cash_entries', () => this.entries.map(({ person, ...entry }) => ({ ...entry, phone: person.phone })))
    world.shows('cash_holdings', () =>
      this.holders().map(({ person, shopId }) => ({
        phone: person.phone,
        shop_id: shopId,
        balance: this.balance(person, shopId),
      })),
    )
  }

  /** In rupees: of one shop, or of all. */
  balance = (person: Person, shopId?: string): number =>
    this.of(person, shopId).reduce((paise, { amount }) => paise + toPaise(amount), 0) / 100

  /** What lies in a shop, in all hands together; or lay there then. */
  inShop = (shopId: string, then = this.world.clock.now().getTime()): number =>
    this.entries
      .filter((entry) => entry.shopId === shopId && entry.at.getTime() <= then)
      .reduce((paise, { amount }) => paise + toPaise(amount), 0) / 100

  of = (person: Person, shopId?: string): CashEntry[] =>
    this.entries.filter((entry) => entry.person === person && (!shopId || entry.shopId === shopId))

  add(entry: NewCashEntry): void {
    this.entries.push({ ...entry, id: entry.id ?? crypto.randomUUID(), at: entry.at ?? this.world.clock.now() })
  }

  /** What a sheet was paid in cash, into the hands of whoever has written it. Once, however often its day is settled. */
  settle(sheet: DailySale, about: CashEntry['about']): void {
    const { cash } = paidOf(sheet)
    const person = this.world.get(People).withId(sheet.createdById)
    if (!person || !cash || this.broughtBy(sheet)) return
    const { id: sheetId, shopId, day } = sheet
    this.add({ person, shopId, day, amount: cash, type: 'sale', messageKey: 'cash_sale', about, sheetId })
  }

  /** A sheet is no sale any more: whoever got its cash has it no longer. false: nobody had got any. */
  takeBack(sheet: DailySale): boolean {
    const brought = this.broughtBy(sheet)
    if (!brought) return false
    const params = { event: 'sale_reverted', date: sheet.day, amount: brought.amount }
    const { person, shopId, amount, sheetId } = brought
    this.add({ person, shopId, amount: -amount, type: 'sale', params, sheetId })
    return true
  }

  private broughtBy({ id }: DailySale): CashEntry | undefined {
    const last = this.entries.findLast(({ sheetId }) => sheetId === id)
    return last && last.amount > 0 ? last : undefined
  }

  /** Out of his hands, of whichever of these shops he holds any. What the book didn't know of is missing in the first. */
  take(person: Person, rupees: number, entry: Taken, shopIds: Iterable<string> = person.shopIds): void {
    let paise = toPaise(rupees)
    const parts = new Map([...shopIds].map((shopId) => [shopId, 0]))
    for (const shopId of parts.keys()) {
      const part = Math.min(paise, Math.max(0, toPaise(this.balance(person, shopId))))
      parts.set(shopId, part)
      paise -= part
    }
    const [first] = parts.keys()
    if (first && paise) parts.set(first, parts.get(first)! + paise)
    for (const [shopId, part] of parts) if (part) this.add({ ...entry, person, shopId, amount: -part / 100 })
  }

  /** What was paid for this is back with whoever has paid it. */
  giveBack(id: string): void {
    const own = this.entries.filter(({ about }) => about?.id === id)
    // It may be back already.
    if (own.length !== new Set(own.map(({ shopId }) => shopId)).size) return
    for (const { person, shopId, amount, type, about } of own) {
      const params = { event: 'expense_deleted', amount: -amount }
      this.add({ person, shopId, amount: -amount, type, params, ...(about && { about }) })
    }
  }

  /** From one hand into another: both entries, or none. */
  move(
    from: Person,
    to: Person,
    { shopId, amount, kind, id }: { shopId: string; amount: number; kind: string; id: string },
  ) {
    this.mustHold(from, shopId, amount)
    const shared = { shopId, about: { type: `cash_${kind}`, id } }
    this.add({
      ...shared,
      person: from,
      amount: -amount,
      type: `${kind}_given`,
      counterparty: to,
      messageKey: 'cash_given',
    })
    this.add({
      ...shared,
      person: to,
      amount,
      type: `${kind}_received`,
      counterparty: from,
      messageKey: 'cash_received',
    })
  }

  mustHold(person: Person, shopId: string, amount: number): void {
    const held = this.balance(person, shopId)
    if (held >= amount) return
    const error = `insufficient balance: request is for ${amount.toFixed(2)} but user has ${held.toFixed(2)}`
    refuse(400, { code: 'cash_insufficient', error })
  }

  /** Each person and shop once, who has ever held cash of it. */
  private holders(): Pick<CashEntry, 'person' | 'shopId'>[] {
    const all = new Map(this.entries.map((entry) => [`${entry.person.id} ${entry.shopId}`, entry]))
    return [...all.values()]
  }
}
