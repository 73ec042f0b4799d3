/*
 * Keeps requests for cash and lets the person asked approve or reject them. Asking checks that
 * this person holds enough and sends a push, but sets nothing aside. Approval moves the cash
 * through the book, which checks the balance once more, since it may have shrunk in the meantime.
 * An expired request keeps the status pending and is refused only when somebody tries to answer
 * it.
 */
import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import { People, type Person } from '../people/People.ts'
import { Pushes } from '../push/Pushes.ts'
import type { World } from '../World.ts'
import { CashBook } from './CashBook.ts'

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
  decidedAt?: Date
  rejectReason?: string
}

const USUAL_SECONDS = 2 * 3600

type NewRequest = Pick<CashRequest, 'requester' | 'requestedFrom' | 'shopId' | 'amount' | 'reason'>

/** Who has asked whom for cash. One of the first two has run out, and nobody has noticed. */
export class CashRequests {
  readonly all: CashRequest[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const people = world.get(People)
    const now = world.clock.now().getTime()
    // A negative minutesLeft puts the expiry in the past. Both examples below live for the usual
    // two hours: 20 minutes gone and 100 left, or 180 gone and 60 over.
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
    add('9000000005', 12_000, 'Electricity bill', 20, 100)
    add('9000000006', 500, 'Loose change', 180, -60)
    world.shows('cash_requests', () => this.all)
  }

  /** Whoever is asked must hold so much. */
  add(request: NewRequest, seconds = USUAL_SECONDS): CashRequest {
    const { requester, requestedFrom, shopId, amount } = request
    // Only the balance in the named shop counts, not what the person holds elsewhere. It comes
    // first, so a refused request is neither stored nor announced.
    this.world.get(CashBook).mustHold(requestedFrom, shopId, amount)
    const now = this.world.clock.now()
    const added: CashRequest = {
      ...request,
      id: crypto.randomUUID(),
      createdAt: now,
      expiresAt: new Date(now.getTime() + seconds * 1000),
      status: 'pending',
    }
    this.all.push(added)
    this.world.get(Pushes).send(requestedFrom, {
      title: requester.firstName,
      body: `₹${amount}`,
      data: { type: 'cash_request', request_id: added.id },
    })
    return added
  }

  /** The cash moves with the answer, or neither does. */
  decide(me: Person, id: string, rejectReason?: string): CashRequest {
    const request = this.all.find((one) => one.id === id) ?? refuse(404, 'No such request')
    const { requester, requestedFrom, shopId, amount, expiresAt } = request
    if (requestedFrom !== me) refuse(403, 'Only the person asked can answer this request')
    if (request.status !== 'pending') refuse(409, 'request is not pending')
    if (expiresAt <= this.world.clock.now()) refuse(409, 'request expired')
    // Only undefined approves. An empty reason still rejects, so callers must not pass one to mean
    // approval.
    if (rejectReason === undefined) {
      this.world.get(CashBook).move(requestedFrom, requester, { shopId, amount, kind: 'request', id })
    }
    // Reached only once the move has succeeded; if it throws, the request is still pending. The
    // new status is what stops a second approval from moving the cash again.
    return Object.assign(request, {
      status: rejectReason === undefined ? 'approved' : 'rejected',
      decidedAt: this.world.clock.now(),
      rejectReason,
    })
  }
}
