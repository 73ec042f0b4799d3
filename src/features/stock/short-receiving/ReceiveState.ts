import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action } from '#core/async/Action.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { PendingWrites } from '#core/pending/PendingWrites.ts'
import {
  ApiShortRecoveryClient,
  type ShortInvoice,
  type ShortRecovery,
  type ShortRecoveryLine,
} from '#data/stock/purchases/ShortRecoveryClient.ts'

const MOST_BYTES = 256

interface Sent {
  readonly id: string
  readonly body: ShortRecovery
}

/**
 * One late delivery. From the first try on it is the same to the letter, and has the same key: the server books it once,
 * however often it is sent, also after a reload. Another one begins with another dialog.
 */
export class ReceiveState {
  quantity = ''
  reference = ''
  wrongQuantity = false
  wrongReference = false
  /** The last try wasn't confirmed. */
  unconfirmed = false
  /** An earlier delivery of this line may be booked, and the phone can't read it any more: the user has to look. */
  hasLostEarlier = false
  private body: ShortRecovery | undefined = undefined
  readonly #sending: Action
  readonly #client: ApiShortRecoveryClient
  readonly #invoice: ShortInvoice
  readonly #line: ShortRecoveryLine
  readonly #pending: PendingWrites<string, Sent>
  readonly #key: string

  constructor(app: App, invoice: ShortInvoice, line: ShortRecoveryLine) {
    this.#sending = new Action(app)
    this.#client = app.get(ApiShortRecoveryClient)
    this.#invoice = invoice
    this.#line = line
    this.#pending = new PendingWrites(app, { keyOf: (key) => key, read: readSent, replacesUnreadable: true })
    this.#key = ['late-delivery', app.session.owner, line.itemId].join('|')
    makeState<this, 'body'>(this, { body: observableRef })
  }

  get busy(): boolean {
    return this.#sending.busy
  }

  get locked(): boolean {
    return this.body !== undefined
  }

  /** Begins with the delivery that was on its way when the app ended. The answer ends it. */
  start(): () => void {
    void this.bringBack()
    return () => void this.forget()
  }

  async bringBack(): Promise<void> {
    const lying = await this.#pending.read(this.#key)
    // Told once, and then forgotten: the figures of the line show whether it has come.
    if (lying === 'blocked' && (await this.#pending.dropUnreadable(this.#key))) {
      runInAction(() => {
        this.hasLostEarlier = true
      })
    }
    if (typeof lying === 'string' || this.body) return
    const { body } = lying.found
    runInAction(() => {
      this.body = body
      this.quantity = `${body.quantity}`
      this.reference = body.receipt_reference
      this.unconfirmed = true
    })
  }

  typeQuantity(text: string) {
    this.quantity = text
    this.wrongQuantity = false
  }

  typeReference(text: string) {
    this.reference = text
    this.wrongReference = false
  }

  /** true once the server has confirmed it. */
  async save(): Promise<boolean> {
    const isFirst = !this.body
    this.body ??= this.read()
    const { body } = this
    if (!body) return false
    const isConfirmed = await this.#sending.run(async () => {
      runInAction(() => {
        this.unconfirmed = false
      })
      // The server knows it again by its key alone, so the key must outlive the app.
      if (isFirst && (await this.#pending.begin(this.#key, { id: body.idempotency_key, body })) === 'occupied') {
        await this.takeOver()
        return false
      }
      return this.#client.recordRecovery(this.#invoice.id, this.#line.itemId, body)
    })
    if (isConfirmed === false) {
      runInAction(() => {
        this.unconfirmed = true
      })
    }
    return isConfirmed === true
  }

  /** Another window has begun one: it may be this very delivery. */
  private async takeOver(): Promise<void> {
    this.body = undefined
    await this.bringBack()
  }

  /** Also once he has left: the line's new figures tell him what has come. */
  private async forget(): Promise<void> {
    if (this.body && this.#sending.isCurrent) await this.#pending.clear(this.#key, this.body.idempotency_key)
  }

  /** undefined while a field is wrong. */
  private read(): ShortRecovery | undefined {
    const [typed, reference] = [this.quantity.trim(), this.reference.trim()]
    const quantity = /^\d+$/.test(typed) ? Number(typed) : 0
    this.wrongQuantity = quantity < 1 || quantity > this.#line.outstanding
    this.wrongReference = reference === '' || new TextEncoder().encode(reference).length > MOST_BYTES
    if (this.wrongQuantity || this.wrongReference) return undefined
    return {
      shop_id: this.#invoice.shopId,
      vendor_id: this.#invoice.vendorId,
      product_id: this.#line.productId,
      quantity,
      receipt_reference: reference,
      idempotency_key: crypto.randomUUID(),
    }
  }
}

const readSent = (json: JsonFields): Sent => ({
  id: json.required('text', 'id'),
  body: json.object('body', (body) => ({
    shop_id: body.required('text', 'shop_id'),
    vendor_id: body.text('vendor_id') ?? null,
    product_id: body.required('text', 'product_id'),
    quantity: body.required('wholeNumber', 'quantity'),
    receipt_reference: body.required('text', 'receipt_reference'),
    idempotency_key: body.required('text', 'idempotency_key'),
  }))!,
})
