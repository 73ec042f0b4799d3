import type { JsonFields, JsonObject } from '#core/json/JsonFields.ts'
import { exactPaise } from '#core/money/rupees.ts'
import { readDateTime } from '#core/time/readTime.ts'
import type { VendorTransaction } from './VendorTransaction.ts'

/** Whose payment to whom. */
export interface SupplierPaymentScope {
  readonly tenantId: string
  readonly userId: string
  readonly vendorId: string
}

/** undefined unless all three are known. */
export function supplierPaymentScopeOf(
  tenantId: string | undefined,
  userId: string | undefined,
  vendorId: string,
): SupplierPaymentScope | undefined {
  const [tenant = '', user = '', vendor = ''] = [tenantId, userId, vendorId].map((id) => id?.trim())
  return tenant && user && vendor ? { tenantId: tenant, userId: user, vendorId: vendor } : undefined
}

export const isSameScope = (a: SupplierPaymentScope | undefined, b: SupplierPaymentScope | undefined): boolean =>
  a !== undefined && a.tenantId === b?.tenantId && a.userId === b.userId && a.vendorId === b.vendorId

/** The names under which the server keeps them. */
export const PAYMENT_METHODS = ['Cash', 'Bank Transfer', 'Cheque', 'UPI', 'Credit Card'] as const
export type PaymentMethod = (typeof PAYMENT_METHODS)[number]

/**
 * pending: the server may or may not have it. unverified: it has acknowledged such a payment under another id.
 * conflicted: it knows this id with other content, or has removed it.
 */
const STATES = ['pending', 'unverified', 'conflicted'] as const
export type SupplierPaymentAttemptState = (typeof STATES)[number]

interface Fields {
  readonly id: string
  readonly scope: SupplierPaymentScope
  readonly amountPaise: number
  readonly paymentMethod: string
  readonly referenceNo: string
  readonly description: string
  readonly createdAt: Date
  readonly state: SupplierPaymentAttemptState
  readonly conflictCode?: string | undefined
}

const NO_NOTE = 'Payment to vendor'
const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/

/** A payment to a supplier, written down before it is sent. The server recognises a repeat by its id. */
export class SupplierPaymentAttempt {
  readonly fields: Fields

  constructor(fields: Fields) {
    this.fields = fields
  }

  /** undefined when `json` is no attempt of this scope. */
  static fromStored(json: JsonFields, scope: SupplierPaymentScope): SupplierPaymentAttempt | undefined {
    const text = (key: string) => json.required('text', key)
    const [id, amountPaise, paymentMethod] = [text('id'), json.integer('amount_paise') ?? 0, text('payment_method')]
    const stored = { tenantId: text('tenant_id'), userId: text('user_id'), vendorId: text('vendor_id') }
    const state = STATES.find((known) => known === json.value('state'))
    const createdAt = readDateTime(text('created_at'))
    const isWhole = json.value('v') === 1 && UUID.test(id) && amountPaise > 0 && paymentMethod !== ''
    if (!isWhole || !state || !createdAt || !isSameScope(stored, scope)) return undefined
    return new SupplierPaymentAttempt({
      id,
      scope,
      amountPaise,
      paymentMethod,
      referenceNo: text('reference_no'),
      description: text('description'),
      createdAt,
      state,
      conflictCode: json.text('conflict_code'),
    })
  }

  get id(): string {
    return this.fields.id
  }

  get state(): SupplierPaymentAttemptState {
    return this.fields.state
  }

  get rupees(): number {
    return this.fields.amountPaise / 100
  }

  withState(state: SupplierPaymentAttemptState, code = this.fields.conflictCode): SupplierPaymentAttempt {
    return new SupplierPaymentAttempt({ ...this.fields, state, conflictCode: code })
  }

  /** The form in which the phone keeps it. The names may not change: another version of the app reads them. */
  toJSON(): JsonObject {
    const { id, scope, amountPaise, createdAt, state, conflictCode } = this.fields
    return {
      v: 1,
      id,
      tenant_id: scope.tenantId,
      user_id: scope.userId,
      vendor_id: scope.vendorId,
      amount_paise: amountPaise,
      payment_method: this.fields.paymentMethod,
      reference_no: this.fields.referenceNo,
      description: this.fields.description,
      created_at: createdAt.toISOString(),
      state,
      ...(conflictCode !== undefined && { conflict_code: conflictCode }),
    }
  }

  get requestBody(): JsonObject {
    const { id, scope, description, referenceNo, paymentMethod } = this.fields
    return {
      client_request_id: id,
      vendor_id: scope.vendorId,
      transaction_type: 'payment',
      amount: this.rupees,
      description: description || NO_NOTE,
      reference_no: referenceNo,
      payment_method: paymentMethod,
    }
  }

  /** Whether the server's answer is about this very payment. */
  matchesAcknowledgment(answer: JsonObject): boolean {
    const isOfTenant = !('tenant_id' in answer) || answer.tenant_id === this.fields.scope.tenantId
    return isOfTenant && answer.id === this.id && this.hasContentOf(answer)
  }

  /** Whether this line of the ledger is this very payment. */
  matchesTransaction(entry: VendorTransaction): boolean {
    const { id, vendorId, type, amount, paymentMethod, referenceNo, description, createdBy } = entry
    return (
      id === this.id &&
      this.hasContentOf({
        vendor_id: vendorId,
        transaction_type: type,
        amount,
        payment_method: paymentMethod,
        reference_no: referenceNo,
        description,
        created_by: createdBy,
      })
    )
  }

  /** Whether the answer names the same supplier and amount, whatever else it says. */
  hasAmountOf(answer: JsonObject): boolean {
    return answer.vendor_id === this.fields.scope.vendorId && exactPaise(answer.amount) === this.fields.amountPaise
  }

  private hasContentOf(answer: JsonObject): boolean {
    const sent = this.requestBody
    return (
      this.hasAmountOf(answer) &&
      answer.transaction_type === sent.transaction_type &&
      answer.payment_method === sent.payment_method &&
      (answer.reference_no ?? '') === sent.reference_no &&
      answer.description === sent.description &&
      answer.created_by === this.fields.scope.userId
    )
  }
}
