/*
 * Answers who holds how much cash from the entries of `CashBook`, and passes decisions on
 * handovers to `CashHandovers`. No balance is stored here: the book is asked for it, and only the
 * history adds up its own running balance from the entries. The admin routes change a balance by
 * booking a correcting entry in each shop through `setBalance`, so earlier entries stay as they
 * are. Where a route takes a `shop_id`, it goes through `shopOf` first.
 */
import { businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { done, fieldsOf, isRupees, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { daysOfFilter } from '../sales/daysOfFilter.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { CashBook, type CashEntry } from './CashBook.ts'
import { type CashHandover, CashHandovers } from './CashHandovers.ts'
import { personJson } from './cashJson.ts'

const CASH = '/api/finance/cash'

/** Who holds how much, how it came there, and what is on its way. */
export default area((api, world) => {
  const book = world.get(CashBook)
  const handovers = world.get(CashHandovers)
  const shopNamed = (id: string) => world.get(Shops).withId(id)?.name ?? ''
  /** The shop asked for, when it is one of his. */
  const shopOf = (me: Person, id: string | undefined) => (id ? world.get(Shops).of(me, id).id : undefined)
  const teamOf = (me: Person) => world.get(People).teamOf(me.tenantId)

  api.get(`${CASH}/tenant-users`, (c) => {
    // Here the balance is asked for without a shop, while `team-balances` gives one for each shop.
    // Somebody without a shop is listed too, with empty shop fields.
    const users = teamOf(world.who(c)).map((person) => ({
      user_id: person.id,
      username: person.phone,
      user_name: fullName(person),
      role: person.role,
      shop_id: person.shopIds[0] ?? '',
      shop_name: shopNamed(person.shopIds[0] ?? ''),
      is_active: person.isActive,
      current_balance: book.balance(person),
    }))
    return done({ users })
  })

  api.get(`${CASH}/balance`, (c) => {
    const balance = book.balance(world.who(c))
    return done({ user_balance: balance, balance })
  })

  api.get(`${CASH}/holding`, (c) => {
    const me = world.who(c)
    // `shopOf` gives undefined when no shop was named. Elsewhere that means all of his shops, but
    // a holding belongs to just one.
    const shopId = shopOf(me, c.req.query('shop_id')) ?? refuse(400, 'shop_id is missing')
    const entries = book.of(me, shopId)
    // Having no entries is a 404, which is not the same as entries that add up to 0. After this
    // check the first and the last entry surely exist.
    if (!entries.length) refuse(404, 'No cash holding')
    // The id is put together from person and shop, so the same holding has the same id at each
    // reading.
    const holding = {
      id: `${me.id}-${shopId}`,
      user_id: me.id,
      shop_id: shopId,
      current_balance: book.balance(me, shopId),
      created_at: entries[0]!.at.toISOString(),
      last_updated_at: entries.at(-1)!.at.toISOString(),
      user: personJson(me),
      shop: { id: shopId, name: shopNamed(shopId) },
      ...unconfirmedOf(book, me, shopId),
    }
    return done({ holding })
  })

  api.get(`${CASH}/team-balances`, (c) => {
    const me = world.who(c)
    const asked = shopOf(me, c.req.query('shop_id'))
    // One row for each person in each shop: somebody who works in two of the shops appears twice,
    // each time with the balance of that shop.
    const balances = (asked ? [asked] : me.shopIds).flatMap((shopId) =>
      teamOf(me)
        .filter((person) => person.shopIds.includes(shopId))
        .flatMap((person) => {
          const last = book.of(person, shopId).at(-1)
          // An empty list makes `flatMap` drop a person who has no entry in this shop.
          if (!last) return []
          return {
            user_id: person.id,
            user_name: person.phone,
            full_name: fullName(person),
            role: person.role,
            shop_id: shopId,
            shop_name: shopNamed(shopId),
            current_balance: book.balance(person, shopId),
            last_updated_at: last.at.toISOString(),
            ...unconfirmedOf(book, person, shopId),
          }
        }),
    )
    return done({ team_balances: balances })
  })

  api.get(`${CASH}/history`, (c) => {
    const me = world.who(c)
    const { shop_id: shopId, limit = '50', date_filter } = c.req.query()
    // Without a `date_filter` there are no bounds, and `isAsked` lets each day through.
    const days = date_filter ? daysOfFilter(date_filter, businessToday(world.clock.now())) : undefined
    const isAsked = (day: IsoDay) => !days || (day >= days.from && day <= days.to)
    // The balance runs over all entries before days are filtered, or a later day would wrongly
    // start from 0. Entries of 500, -200 and 50 give new balances of 500, 300 and 350; asked for
    // the last day alone, the line still reads 300 to 350. This relies on the book giving the
    // oldest entry first.
    let balance = 0
    const lines = book.of(me, shopOf(me, shopId)).map((entry) => {
      const previous = balance
      // Rounded to whole paise at each step, so that fractions such as 0.1 + 0.2 do not pile up
      // errors.
      balance = Math.round((balance + entry.amount) * 100) / 100
      return { ...entryJson(entry), previous_balance: previous, new_balance: balance }
    })
    // The filter goes by when the entry was made, not by `entry.day`: something booked today for
    // yesterday is found under today.
    const asked = lines.filter(({ created_at }) => isAsked(businessToday(new Date(created_at))))
    // Turned round before it is cut, so the limit keeps the newest lines.
    return done({ transactions: asked.reverse().slice(0, Number(limit)) })
  })

  api.get(`${CASH}/collections/pending`, (c) => {
    const me = world.who(c)
    const shopId = shopOf(me, c.req.query('shop_id'))
    // Both sides see a waiting handover, the one who gives and the one who takes.
    const isMine = ({ from, to }: CashHandover) => from === me || to === me
    const waiting = handovers.waiting().filter((one) => isMine(one) && (!shopId || one.shopId === shopId))
    return done({ collections: waiting.map(handoverJson) })
  })

  api.post(`${CASH}/collections/:id/approve`, (c) =>
    done(handoverJson(handovers.decide(world.who(c), c.req.param('id'), true))),
  )
  api.post(`${CASH}/collections/:id/reject`, async (c) => {
    if (!textOf(await fieldsOf(c), 'reason')) refuse(400, 'A reason is needed')
    return done(handoverJson(handovers.decide(world.who(c), c.req.param('id'), false)))
  })

  api.post(`${CASH}/admin/set-balance`, async (c) => {
    const me = world.who(c)
    mayOnly(me, ['owner', 'admin'], 'set cash balance')
    const fields = await fieldsOf(c)
    // Searched in his own team only, so somebody of another tenant is not found.
    const person = teamOf(me).find(({ id }) => id === fields.user_id) ?? refuse(404, 'User not found')
    // Must be read before `setBalance` books its entries, or the adjustment would come out as 0.
    // Going from 1200 to 1000 gives -200.
    const previous = book.balance(person)
    const balance = setBalance(world, person, fields)
    return done({
      success: true,
      message: 'Balance updated',
      previous_balance: previous,
      new_balance: balance,
      adjustment: Math.round((balance - previous) * 100) / 100,
    })
  })

  api.post(`${CASH}/admin/bulk-reset`, async (c) => {
    const me = world.who(c)
    mayOnly(me, ['owner', 'admin'], 'reset cash balances')
    const fields = await fieldsOf(c)
    // An empty list means everybody with entries, so a missing list is refused and not taken for
    // an empty one.
    const ids = Array.isArray(fields.user_ids) ? fields.user_ids : refuse(400, 'user_ids is missing')
    // "All" are those who have a balance, as the team's list shows them: nobody else is given cash.
    const isMeant = (person: Person) => (ids.length === 0 ? book.of(person).length > 0 : ids.includes(person.id))
    const people = teamOf(me).filter(isMeant)
    // Each of them gets the full `new_balance`; it is not divided. The fields are the same for
    // all, so bad ones are refused at the first person, before anything is booked.
    for (const person of people) setBalance(world, person, fields)
    return done({ affected_users: people.length })
  })
})

/** What he holds in several shops is settled in each of them; the new balance lies in his first one. */
function setBalance(world: World, person: Person, fields: Record<string, unknown>): number {
  // With 300 in the first shop and 500 in the second, a new balance of 1000 books +700 in the
  // first and -500 in the second, leaving 1000 and 0. Both fields are checked before the first
  // entry is added.
  const { new_balance: wanted } = fields
  // The 0 lowers the least amount taken, so that a balance can be set to nothing.
  if (!isRupees(wanted, 0)) refuse(400, 'new_balance must be 0 or more')
  const description = textOf(fields, 'reason') || refuse(400, 'A reason is needed')
  const book = world.get(CashBook)
  person.shopIds.forEach((shopId, at) => {
    const amount = Math.round(((at === 0 ? wanted : 0) - book.balance(person, shopId)) * 100) / 100
    // A shop that already has the right balance gets no entry.
    if (amount)
      book.add({ person, shopId, amount, description, type: 'admin_adjustment', messageKey: 'cash_adjustment' })
  })
  return wanted
}

/**
 * Gives null rather than undefined, because JSON would leave out an undefined field.
 */
function unconfirmedOf(book: CashBook, person: Person, shopId: string) {
  const found = book.unconfirmed.find((one) => one.person === person && one.shopId === shopId)
  return { unconfirmed_since: found?.since ?? null, unconfirmed_reason: found?.reason ?? null }
}

/**
 * A counterparty is either a person or just a name; a bare name is sent without an id.
 * `transaction_date` is the day the entry is booked for, as midnight UTC, if it has one, while
 * `created_at` is when it was made.
 */
const entryJson = ({ person, counterparty, about, ...entry }: CashEntry) => ({
  id: entry.id,
  user_id: person.id,
  user_name: fullName(person),
  shop_id: entry.shopId,
  transaction_type: entry.type,
  amount: entry.amount,
  description: entry.description ?? '',
  transaction_date: entry.day ? `${entry.day}T00:00:00.000Z` : entry.at.toISOString(),
  created_at: entry.at.toISOString(),
  related_entity_type: about?.type ?? null,
  related_entity_id: about?.id ?? null,
  counterparty_id: typeof counterparty === 'object' ? counterparty.id : null,
  counterparty_name: typeof counterparty === 'object' ? fullName(counterparty) : (counterparty ?? null),
  message_key: entry.messageKey ?? null,
  ...(entry.params && { params: entry.params }),
})

/**
 * A handover has one time of making, which is sent both as `collection_date` and as `created_at`.
 */
const handoverJson = (one: CashHandover) => ({
  id: one.id,
  from_user_id: one.from.id,
  to_user_id: one.to.id,
  shop_id: one.shopId,
  amount: one.amount,
  collection_date: one.createdAt.toISOString(),
  notes: one.notes,
  status: one.status,
  expires_at: one.expiresAt.toISOString(),
  created_at: one.createdAt.toISOString(),
  from_user: personJson(one.from),
  to_user: personJson(one.to),
})
