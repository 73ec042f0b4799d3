import type { App } from '#core/App.ts'
import { may } from '#core/access/permissions.ts'
import { Refusal } from '#core/async/Action.ts'
import { toPaise } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { SupplierPayments } from '#data/suppliers/SupplierPayments.ts'

export interface NewPayment {
  readonly amount: string
  readonly method: string
  readonly reference: string
  readonly note: string
}

/** "unfinished": a payment lies on the phone, this one or another. Before that is settled nobody pays anew. */
export async function payOnce(app: App, vendorId: string, typed: NewPayment) {
  const paise = toPaise(readTypedRupees(typed.amount) ?? 0)
  if (paise <= 0) return new Refusal('Please enter a valid amount')
  const payments = app.get(SupplierPayments)
  const scope = payments.scopeOf(vendorId)
  // Checked here, or the server's refusal would leave his payment on the phone for ever.
  if (!scope || !may(app.session.getUserRole(), 'paySuppliers')) {
    return new Refusal("Your account can't record payments — ask the owner")
  }
  const attempt = payments.newAttempt(scope, { ...typed, paise })
  const begun = await payments.begin(attempt)
  if (begun === 'occupied') return 'unfinished'
  if (begun !== 'started') return new Refusal('Failed to record payment')
  const { outcome, storeUpdated } = await payments.pay(attempt)
  if (outcome === 'rejected' && storeUpdated) return new Refusal('Failed to record payment')
  return outcome === 'confirmed' && storeUpdated ? 'recorded' : 'unfinished'
}
