import type { App } from '#core/App.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { OlderEntry } from '#core/pending/olderEntries.ts'
import { typedIn } from '#core/pending/typedIn.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import {
  ApiShortRecoveryClient,
  type ShortInvoice,
  type ShortRecovery,
  type ShortRecoveryLine,
} from '#data/stock/purchases/ShortRecoveryClient.ts'

const MOST_BYTES = 256

/**
 * One late delivery. From the first try on it is the same to the letter, and has the same key: the server books it once,
 * however often it is sent, also after a reload. Another one begins with another dialog.
 */
export class ReceiveState {
  quantity = ''
  reference = ''
  wrongQuantity = false
  wrongReference = false
  readonly entry: Entry<ShortRecovery>
  readonly #line: ShortRecoveryLine

  constructor(app: App, { id, shopId, vendorId }: ShortInvoice, line: ShortRecoveryLine) {
    const client = app.get(ApiShortRecoveryClient)
    this.#line = line
    this.entry = new Entry(app, {
      form: `late-delivery|${line.itemId}`,
      typed: typedIn(this, 'quantity', 'reference'),
      waits: false,
      day: 'none',
      request: () => ({
        shop_id: shopId,
        vendor_id: vendorId,
        product_id: line.productId,
        quantity: Number(this.quantity),
        receipt_reference: this.reference.trim(),
      }),
      before: async () => [],
      send: async (delivery, key) => {
        const isConfirmed = await client.recordRecovery(id, line.itemId, delivery, key)
        return isConfirmed ? ApiResponse.done() : new ApiResponse({ success: false })
      },
      older: [olderDelivery(app, line)],
    })
    makeState(this, { entry: false })
  }

  get busy(): boolean {
    return this.entry.saving.state === 'saving'
  }

  get locked(): boolean {
    return this.entry.saving.locked
  }

  /** The last try wasn't confirmed. */
  get unconfirmed(): boolean {
    return this.entry.saving.state === 'unknown'
  }

  /** Once he has left, the line's new figures tell him what has come. */
  leave() {
    void this.entry.drop()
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
    return (this.locked || this.check()) && (await this.entry.save()) === 'saved'
  }

  private check(): boolean {
    const [typed, reference] = [this.quantity.trim(), this.reference.trim()]
    const quantity = /^\d+$/.test(typed) ? Number(typed) : 0
    this.wrongQuantity = quantity < 1 || quantity > this.#line.outstanding
    this.wrongReference = reference === '' || new TextEncoder().encode(reference).length > MOST_BYTES
    return !(this.wrongQuantity || this.wrongReference)
  }
}

const olderDelivery = (app: App, { itemId }: ShortRecoveryLine): OlderEntry<ShortRecovery> => ({
  sent: async () => {
    const box = app.platform.boxes.open(PENDING_WRITES_BOX)
    const key = ['late-delivery', app.session.owner, itemId].join('|')
    const text = await box.get(key)
    if (typeof text !== 'string') return undefined
    const since = app.platform.clock.now().toISOString()
    return { json: { ...readDelivery(text), since }, forget: () => box.delete(key) }
  },
  typed: ({ quantity, receipt_reference: reference }: ShortRecovery) => ({ quantity: `${quantity}`, reference }),
})

/** Without an entry it can't be read, and its user is told. */
function readDelivery(text: string): JsonObject {
  try {
    const { id, body: entry } = JSON.parse(text)
    return { id, entry }
  } catch {
    return {}
  }
}
