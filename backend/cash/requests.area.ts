/*
 * Lets one person ask another of the same tenant for cash. A request is made, listed for its two
 * sides and then approved or rejected by its id. `CashRequests` keeps the requests and carries out
 * the decisions, while the code here checks the input, picks the shop and shapes the answers. One
 * more route makes a request between two people named in the body, with a lifetime of their own if
 * wanted.
 */
import { done, fieldsOf, isRupees, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { People, type Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { type CashRequest, CashRequests } from './CashRequests.ts'
import { personJson } from './cashJson.ts'

const CASH = '/api/finance/cash'

export default area((api, world) => {
  const requests = world.get(CashRequests)
  const json = (request: CashRequest) => requestJson(request, world)

  api.get(`${CASH}/requests/pending`, (c) => {
    const me = world.who(c)
    const shopId = c.req.query('shop_id')
    // Pending requests are listed for both sides at once; the other list shows one side at a time.
    const isMine = (one: CashRequest) => one.requester === me || one.requestedFrom === me
    const isOpen = (one: CashRequest) => one.status === 'pending' && (!shopId || one.shopId === shopId)
    return done({ requests: requests.all.filter((one) => isMine(one) && isOpen(one)).map(json) })
  })

  api.get(`${CASH}/requests`, (c) => {
    const me = world.who(c)
    const { filter, status, limit = '50' } = c.req.query()
    // Only `sent` gives the requests he made. Any other filter, or none, gives those made to him.
    const side = filter === 'sent' ? 'requester' : 'requestedFrom'
    const found = requests.all.filter((one) => one[side] === me && (!status || one.status === status))
    // Sorted before the cut, so that the limit keeps the newest and drops the oldest.
    const newestFirst = found.toSorted((a, b) => b.createdAt.getTime() - a.createdAt.getTime())
    return done({ requests: newestFirst.slice(0, Number(limit)).map(json) })
  })

  api.post(`${CASH}/request`, async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const asked = world.get(People).withId(textOf(fields, 'requested_from_id'))
    // Somebody unknown, inactive, removed, of another tenant or the asker himself all get the same
    // answer. The unknown one is caught first, so the later conditions have a person to read.
    if (!asked?.isActive || asked.isRemoved || asked.tenantId !== me.tenantId || asked === me) {
      refuse(404, { code: 'cash_person_not_found', error: 'User not found' })
    }
    const { amount } = fields
    if (!isRupees(amount)) refuse(400, 'The amount must be more than 0')
    const request = { requester: me, requestedFrom: asked, shopId: shopFor(me, fields, world), amount }
    // A request may come without a reason; only a rejection needs one.
    return done(json(requests.add({ ...request, reason: textOf(fields, 'reason') })), undefined, 201)
  })

  // `decide` is called without a reason to approve and with one to reject. That is why the route
  // below must not let an empty reason through.
  api.post(`${CASH}/requests/:id/approve`, (c) => done(json(requests.decide(world.who(c), c.req.param('id')))))

  api.post(`${CASH}/requests/:id/reject`, async (c) => {
    const reason = textOf(await fieldsOf(c), 'reason') || refuse(400, 'A reason is needed')
    return done(json(requests.decide(world.who(c), c.req.param('id'), reason)))
  })

  /** `{ from, to, amount, reason?, seconds? }`: `from` asks `to`, and the request runs out after so many seconds. */
  api.post('/standin/cash-request', async (c) => {
    const { from, to, amount, reason, seconds } = await fieldsOf(c)
    const people = world.get(People)
    const [requester, requestedFrom] = [people.known(from), people.known(to)]
    const shopId = requester.shopIds[0]!
    const request = { requester, requestedFrom, shopId, amount: Number(amount), reason: String(reason ?? '') }
    // Without `seconds` the store's own lifetime applies. `Number(undefined)` would pass NaN
    // instead, hence the test.
    return Response.json(json(requests.add(request, seconds === undefined ? undefined : Number(seconds))))
  })
})

/**
 * The shop may be left out only when there is no choice: with one shop that one is taken, with
 * none or with two the request is refused. A named shop is looked up as one of his.
 */
function shopFor(me: Person, fields: Record<string, unknown>, world: World): string {
  const named = textOf(fields, 'shop_id')
  if (named) return world.get(Shops).of(me, named).id
  const [only, another] = me.shopIds
  if (!only || another) refuse(400, { code: 'cash_shop_required', error: 'A shop is required' })
  return only
}

/**
 * The fields of a decision appear only with their status, since spreading `false` adds nothing; a
 * pending request has neither set. The approver is given as the person who was asked.
 */
const requestJson = (one: CashRequest, world: World) => ({
  id: one.id,
  requester_id: one.requester.id,
  requester: personJson(one.requester),
  requested_from_id: one.requestedFrom.id,
  requested_from: personJson(one.requestedFrom),
  shop_id: one.shopId,
  shop: { id: one.shopId, name: world.get(Shops).withId(one.shopId)?.name },
  amount: one.amount,
  reason: one.reason,
  status: one.status,
  created_at: one.createdAt.toISOString(),
  expires_at: one.expiresAt.toISOString(),
  ...(one.status === 'approved' && {
    approved_at: one.decidedAt?.toISOString(),
    approved_by_id: one.requestedFrom.id,
  }),
  ...(one.status === 'rejected' && {
    rejected_at: one.decidedAt?.toISOString(),
    reject_reason: one.rejectReason,
  }),
})
