import { done } from '../answers.ts'
import { area } from '../area.ts'
import type { Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { CashRequests } from './CashRequests.ts'

export default area((api, world) => {
  api.get('/api/finance/cash/requests/pending', (c) => {
    const me = world.who(c)
    const open = world
      .get(CashRequests)
      .all.filter((one) => one.status === 'pending' && (one.requester === me || one.requestedFrom === me))
    const requests = open.map((one) => ({
      id: one.id,
      requester_id: one.requester.id,
      requester: personJson(one.requester),
      requested_from_id: one.requestedFrom.id,
      requested_from: personJson(one.requestedFrom),
      shop_id: one.shopId,
      shop: { name: world.get(Shops).all.find(({ id }) => id === one.shopId)?.name },
      amount: one.amount,
      reason: one.reason,
      status: one.status,
      created_at: one.createdAt.toISOString(),
      expires_at: one.expiresAt.toISOString(),
    }))
    return done({ requests })
  })
})

const personJson = ({ id, firstName, lastName }: Person) => ({ id, first_name: firstName, last_name: lastName })
