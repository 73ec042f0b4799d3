import type { App } from '#core/App.ts'
import { may } from '#core/access/permissions.ts'
import { Refusal } from '#core/async/Action.ts'
import { toPaise } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import {
  rejectionOf,
  type SeenLedger,
  type SupplierPaymentResult,
  SupplierPayments,
} from '#data/money/suppliers/SupplierPayments.ts'
import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { vendorTexts } from './texts/index.ts'

export interface NewPayment {
  readonly amount: string
  readonly method: string
  readonly reference: string
  readonly note: string
}

/**
 * `seen`: of his ledger, when the form was opened. "unfinished": a payment lies on the phone, this one or another. Before
 * that is settled nobody pays anew. Nothing was sent when it answers the `equal` payment of a colleague.
 */
export async function payOnce(app: App, vendorId: string, typed: NewPayment, seen?: SeenLedger) {
  const t = app.get(Bhasha).of(supplierTexts)
  const paise = toPaise(readTypedRupees(typed.amount) ?? 0)
  if (paise <= 0) return new Refusal(app.get(Bhasha).of(vendorTexts).wrongAmount)
  const payments = app.get(SupplierPayments)
  const scope = payments.scopeOf(vendorId)
  // Checked here, or the server's refusal would leave his payment on the phone for ever.
  if (!scope || !may(app.session.getUserRole(), 'paySuppliers')) return new Refusal(t.cannotPay)

  const attempt = payments.newAttempt(scope, { ...typed, paise })
  const begun = await payments.begin(attempt)
  if (begun === 'noLock') return new Refusal(t.browserCannotLock)
  if (begun === 'failed') return new Refusal(t.notSavedSoNotSent)
  const stale: SupplierPaymentResult = { outcome: 'stale' }
  const { outcome, storeUpdated, code, equal } = begun === 'started' ? await payments.pay(attempt, seen) : stale
  if (outcome === 'confirmed' && storeUpdated) return 'recorded'
  if (outcome === 'rejected' && storeUpdated) return new Refusal(t[rejectionOf(code)])
  if (equal && storeUpdated) return { equal }
  if (outcome !== 'stale') return 'unfinished'
  // Another window had one under way. An empty form would now look as if nothing had been paid.
  const left = await payments.look(scope)
  if (typeof left === 'object' || left === 'blocked') return 'unfinished'
  void app.get(VendorProvider).reload(vendorId)
  return new Refusal(left === 'settled' ? t.alreadyRecorded : t.changedOnDevice)
}
