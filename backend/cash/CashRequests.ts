import { demoId } from '../demo.ts'
import { People, type Person } from '../people/People.ts'
import type { World } from '../World.ts'

export interface CashRequest {
  readonly id: string
  readonly requester: Person
  readonly requestedFrom: Person
  readonly shopId: string
  /** In rupees. */
  readonly amount: number
  readonly reason: string
  readonly createdAt: Date
  readonly expiresAt: Date
  status: 'pending' | 'approved' | 'rejected'
}

/** Who has asked whom for cash. One of the first two has run out, and nobody has noticed. */
export class CashRequests {
  readonly all: CashRequest[] = []

  constructor(world: World) {
    const people = world.get(People)
    const now = world.clock.now().getTime()
    const add = (phone: string, amount: number, reason: string, minutesAgo: number, minutesLeft: number) => {
      const requester = people.known(phone)
      this.all.push({
        id: demoId(`cash for ${reason}`),
        requester,
        requestedFrom: people.known('9000000003'),
        shopId: requester.shopIds[0]!,
        amount,
        reason,
        createdAt: new Date(now - minutesAgo * 60_000),
        expiresAt: new Date(now + minutesLeft * 60_000),
        status: 'pending',
      })
    }
    add('9000000005', 12_000, 'Electricity bill', 20, 24 * 60)
    add('9000000006', 500, 'Loose change', 180, -60)
    world.shows('cash_requests', () => this.all)
  }
}
