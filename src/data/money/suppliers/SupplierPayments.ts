import { InApp } from '#core/InApp.ts'
import { exactPaise } from '#core/money/rupees.ts'
import { type EqualEntry, isColleagues, soonOrNever } from '#core/pending/EqualEntry.ts'
import { type HeldWrite, PendingWrites } from '#core/pending/PendingWrites.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import {
  isSameScope,
  SupplierPaymentAttempt,
  type SupplierPaymentScope,
  supplierPaymentScopeOf,
} from './SupplierPaymentAttempt.ts'
import { VendorProvider } from './VendorProvider.ts'
import { MAY_NOT_PAY, type PaymentAnswer, VendorService } from './VendorService.ts'
import type { VendorTransaction } from './VendorTransaction.ts'

/** The unfinished payment that the phone keeps. blocked: something is kept that can't be read; it may be a payment. */
type StoredPayment = { readonly found: SupplierPaymentAttempt } | 'none' | 'blocked'

/**
 * sessionChanged and stale: nothing was changed here, because somebody else has signed in, or another window has dealt
 * with this payment. doubtful: nothing was sent, because a colleague has written down the `equal` one.
 */
export interface SupplierPaymentResult extends Omit<PaymentAnswer, 'outcome'> {
  readonly outcome: PaymentAnswer['outcome'] | 'sessionChanged' | 'stale' | 'noLock' | 'doubtful'
  /** The phone's copy of the payment is as the outcome asks: deleted, or with its new state. */
  readonly storeUpdated?: boolean
  readonly equal?: EqualEntry
}

/** Whether this entry was in what the user has seen of the ledger. */
export type SeenLedger = (entry: VendorTransaction) => boolean

/**
 * The only way to pay a supplier. A payment is written down, sent under its own id, and forgotten only on proof. As long
 * as one lies here, the same person begins no other one to this supplier.
 */
export class SupplierPayments extends InApp {
  readonly #attempts: PendingWrites<SupplierPaymentScope, SupplierPaymentAttempt> = new PendingWrites(this.app, {
    keyOf: (scope) => `v2.supplier_payment_attempt.v1|${nameOf(scope)}`,
    read: SupplierPaymentAttempt.fromStored,
  })
  readonly #session = this.app.session
  readonly #clock = this.app.platform.clock
  readonly #serverClock = this.app.get(ServerClock)
  readonly #preferences = this.app.platform.preferences
  /** By supplier and person: the newest payment of all windows, as far as this one knows. */
  readonly #newest = new Map<string, string | undefined>()
  readonly #service = this.app.get(VendorService)
  readonly #vendors = this.app.get(VendorProvider)
  readonly #cash = this.app.get(CashNews)

  /** The scope of whoever is signed in now. */
  scopeOf = (vendorId: string): SupplierPaymentScope | undefined =>
    supplierPaymentScopeOf(this.#session.getTenantId(), this.#session.getUserId(), vendorId)

  newAttempt(
    scope: SupplierPaymentScope,
    paid: { paise: number; method: string; reference: string; note: string },
  ): SupplierPaymentAttempt {
    return new SupplierPaymentAttempt({
      id: crypto.randomUUID(),
      scope,
      amountPaise: paid.paise,
      paymentMethod: paid.method,
      referenceNo: paid.reference.trim(),
      description: paid.note.trim(),
      createdAt: this.#clock.now(),
      state: 'pending',
    })
  }

  /**
   * The unfinished payment to a supplier. Waits until no window is sending it any more: otherwise a page would warn of
   * a payment that is booked a second later. settled: the ledger shows it. changed: another window has dealt with it
   * meanwhile. After both the supplier is loaded anew: whoever sees the old balance would pay again.
   */
  async look(scope: SupplierPaymentScope): Promise<StoredPayment | 'settled' | 'changed'> {
    const read = () => this.#attempts.read(scope)
    const before = await read()
    const turn = await this.#exclusive(scope, read)
    const stored = turn === 'noLock' ? before : turn
    const isBehind = this.#catchUp(scope)
    if (stored === 'none' && (before !== 'none' || isBehind)) {
      await this.#renew(scope)
      return 'changed'
    }
    if (typeof stored === 'string') return stored
    return (await this.#settle(stored.found)) ? 'settled' : stored
  }

  /**
   * What the user has seen of a supplier's ledger when he begins to pay, however old it was. On a slow line he may have
   * seen none: then today's entries are new to him.
   */
  seenOf(vendorId: string): SeenLedger {
    const { value } = this.#vendors.of(vendorId).ledger
    const ids = typeof value === 'object' && new Set(value.map(({ id }) => id))
    const today = this.#serverClock.today
    return ({ id, createdAt }) => (ids ? ids.has(id) : businessToday(createdAt) < today)
  }

  /** Writes the payment down. It may be sent only after the answer "started". */
  async begin(attempt: SupplierPaymentAttempt): Promise<'started' | 'occupied' | 'failed' | 'noLock'> {
    const { scope } = attempt.fields
    // Another window has paid since this one looked: its form may be about the same bill.
    if (this.#catchUp(scope)) return 'occupied'
    try {
      const begun = await this.#attempts.begin(scope, attempt)
      if (begun === 'started') {
        this.#preferences.setString(newestKey(scope), attempt.id)
        this.#catchUp(scope)
      }
      return begun
    } catch {
      // This browser has no locks.
      return 'noLock'
    }
  }

  /**
   * Sends the payment, also once more when it may have arrived: the server recognises it by its id. `seen`: given where
   * the user can be asked about an equal payment. `wasSent`: an earlier try may have arrived.
   */
  async pay(attempt: SupplierPaymentAttempt, seen?: SeenLedger, wasSent = false): Promise<SupplierPaymentResult> {
    const { scope } = attempt.fields
    const isOurs = this.#stillOf(scope)
    if (!isOurs()) return { outcome: 'sessionChanged' }
    if (attempt.state !== 'pending') return { outcome: 'stale' }
    const result = await this.#exclusive(scope, async (held): Promise<SupplierPaymentResult> => {
      if (!(await held.isCurrent(attempt))) return { outcome: 'stale' }
      const equal = seen && isOurs() ? await this.#equalOf(attempt, seen, wasSent) : undefined
      if (!isOurs()) return { outcome: 'sessionChanged' }
      if (equal) {
        // A payment that may have arrived is kept until the user has said whether he means the equal one.
        const storeUpdated = !wasSent && (await held.clear(attempt.id))
        return { outcome: 'doubtful', equal, storeUpdated }
      }
      const sent = await this.#service.postSupplierPayment(attempt)
      const answer = wasSent && sent.code === MAY_NOT_PAY && isOurs() ? await this.#lookUp(attempt, sent) : sent
      if (!isOurs()) return { outcome: 'sessionChanged' }
      return { ...answer, storeUpdated: await noteAnswer(held, attempt, answer) }
    })
    if (result === 'noLock') return { outcome: 'noLock' }
    if (result.outcome === 'confirmed' || result.equal) void this.#renew(scope)
    return result
  }

  /** He may not pay any more: the ledger tells what has become of his earlier try. Where he can't see it, it stays. */
  async #lookUp(attempt: SupplierPaymentAttempt, denied: PaymentAnswer): Promise<PaymentAnswer> {
    const { data } = await this.#service.getVendorTransactions(attempt.fields.scope.vendorId)
    if (!data) return { ...denied, outcome: 'ambiguous' }
    return data.some((entry) => attempt.matchesTransaction(entry)) ? { outcome: 'confirmed' } : denied
  }

  /**
   * Forgets a payment that the ledger doesn't have, when the user says that he means another one, recorded meanwhile.
   */
  drop = ({ id, fields }: SupplierPaymentAttempt) => this.#exclusive(fields.scope, (held) => held.clear(id))

  /**
   * A payment of the same amount that a colleague has recorded since the user saw the ledger: both may mean the same.
   * After an earlier try it may also be one that the user himself has recorded on another phone.
   */
  async #equalOf({ id: own, fields }: SupplierPaymentAttempt, seen: SeenLedger, wasSent: boolean) {
    const { scope, amountPaise, createdAt: firstTry } = fields
    const since = this.#serverClock.at(firstTry)
    const isNew = (entry: VendorTransaction) =>
      (wasSent && entry.createdAt >= since) || (!seen(entry) && isColleagues(entry.createdBy, scope.userId))
    const now = await soonOrNever(this.#clock, this.#service.getVendorTransactions(scope.vendorId))
    if (now?.some(({ id }) => id === own)) return undefined
    const found = now?.find(
      (entry) => entry.type === 'payment' && exactPaise(entry.amount) === amountPaise && isNew(entry),
    )
    if (!found) return undefined
    const { id, amount, createdByName, createdAt: at } = found
    return { kind: 'payment', id, amount, details: [createdByName], at } satisfies EqualEntry
  }

  /** What is due to the supplier has changed, and perhaps the cash in the user's hands. */
  #renew({ vendorId }: SupplierPaymentScope): Promise<void> {
    this.#cash.raise()
    return this.#vendors.reload(vendorId)
  }

  /** Whether another window has begun a payment of which this one didn't know. Now it does. */
  #catchUp(scope: SupplierPaymentScope): boolean {
    const key = newestKey(scope)
    const newest = this.#preferences.getString(key)
    const isBehind = this.#newest.has(key) && this.#newest.get(key) !== newest
    this.#newest.set(key, newest)
    return isBehind
  }

  async #settle(attempt: SupplierPaymentAttempt): Promise<boolean> {
    const { scope } = attempt.fields
    const isOurs = this.#stillOf(scope)
    if (!isOurs()) return false
    const { data } = await this.#service.getVendorTransactions(scope.vendorId)
    if (!isOurs() || !data?.some((entry) => attempt.matchesTransaction(entry))) return false
    const isCleared = (await this.#exclusive(scope, (held) => held.clear(attempt.id))) === true
    if (isCleared && isOurs()) await this.#renew(scope)
    return isCleared
  }

  /** Call the function that it answers after each wait, so that nothing is sent or changed in another person's name. */
  #stillOf(scope: SupplierPaymentScope): () => boolean {
    const isSameSession = this.#session.sameAsNow()
    return () => isSameSession() && isSameScope(scope, this.scopeOf(scope.vendorId))
  }

  async #exclusive<T>(
    scope: SupplierPaymentScope,
    step: (held: HeldWrite<SupplierPaymentAttempt>) => Promise<T>,
  ): Promise<T | 'noLock'> {
    let hasBegun = false
    try {
      return await this.#attempts.exclusive(scope, (held) => {
        hasBegun = true
        return step(held)
      })
    } catch (error) {
      if (hasBegun) throw error
      // This browser has no locks.
      return 'noLock'
    }
  }
}

/** What the user reads of a payment that the server has rejected. */
export const rejectionOf = (code: string | undefined) =>
  code === MAY_NOT_PAY ? 'cannotPay' : code === 'vendor_not_found' ? 'supplierGone' : 'notAccepted'

const nameOf = ({ tenantId, userId, vendorId }: SupplierPaymentScope) => `${tenantId}|${userId}|${vendorId}`
const newestKey = (scope: SupplierPaymentScope) => `v2.supplier_payment_newest|${nameOf(scope)}`

/** Keeps on the phone what the answer means for the payment. Must run while its lock is held. */
async function noteAnswer(
  held: HeldWrite<SupplierPaymentAttempt>,
  attempt: SupplierPaymentAttempt,
  { outcome, code }: PaymentAnswer,
): Promise<boolean> {
  if (outcome === 'confirmed' || outcome === 'rejected') return held.clear(attempt.id)
  if (outcome === 'conflict') return held.save(attempt.withState('conflicted', code))
  return outcome === 'unverified' && held.save(attempt.withState('unverified'))
}
