import { done } from '../answers.ts'
import { area } from '../area.ts'
import type { Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { type CashRequest, CashRequests } from './CashRequests.ts'

export default area((api, world) => {
  const cashRequests = world.get(CashRequests)
  api.get('/api/finance/cash/requests/pending', (c) => {
    const me = world.who(c)
    const isMine = (one: CashRequest) => one.requester === me || one.requestedFrom === me
    const open = cashRequests.all.filter((one) => one.status === 'pending' && isMine(one))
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
