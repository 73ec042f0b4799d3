import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action } from '#core/async/Action.ts'
import {
  ApiShortRecoveryClient,
  type ShortInvoice,
  type ShortRecovery,
  type ShortRecoveryLine,
} from '#data/purchases/ShortRecoveryClient.ts'

const MOST_BYTES = 256

/**
 * One late delivery. From the first try on it is the same to the letter, and has the same key: the server books it once,
 * however often it is sent. Another one begins with another dialog.
 */
export class ReceiveState {
  quantity = ''
  reference = ''
  wrongQuantity = false
  wrongReference = false
  /** The last try wasn't confirmed. */
  unconfirmed = false
  private body: ShortRecovery | undefined = undefined
  readonly #sending: Action
  readonly #client: ApiShortRecoveryClient
  readonly #invoice: ShortInvoice
  readonly #line: ShortRecoveryLine

  constructor(app: App, invoice: ShortInvoice, line: ShortRecoveryLine) {
    this.#sending = new Action(app)
    this.#client = app.get(ApiShortRecoveryClient)
    this.#invoice = invoice
    this.#line = line
    makeAutoObservable<this, 'body'>(this, { body: observableRef }, { autoBind: true })
  }

  get busy(): boolean {
    return this.#sending.busy
  }

  get locked(): boolean {
    return this.body !== undefined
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
    this.body ??= this.read()
    const { body } = this
    if (!body) return false
    const isConfirmed = await this.#sending.run(() => {
      runInAction(() => {
        this.unconfirmed = false
      })
      return this.#client.recordRecovery(this.#invoice.id, this.#line.itemId, body)
    })
    if (isConfirmed === false) {
      runInAction(() => {
        this.unconfirmed = true
      })
    }
    return isConfirmed === true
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
