import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import type { SentTry } from '#core/pending/Booking.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { typedIn } from '#core/pending/typedIn.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { type Adjustment, StockService } from '#data/stock/stock/StockService.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { adjustmentTexts } from './texts/index.ts'

/** How a shelf stood right before the first try. */
interface Shelf {
  readonly quantity: number
  /** As it lies on the phone; some servers don't tell it. */
  readonly updatedAt: string | undefined
}

interface Sent extends Adjustment {
  /** Only in what an older version has left. */
  readonly before?: Shelf | undefined
}

type Typed = Pick<Adjustment, 'type' | 'reason'> & { readonly counted: number | undefined }

/** What moves a shelf later than this after the first try is rather a colleague's. */
const ARRIVES_IN_MS = 20_000

/** One correction of a shelf, booked once. Only the figure on the shelf tells whether it has arrived. */
export class StockAdjustment extends InApp {
  type: Adjustment['type'] = 'add'
  /** What somebody has tapped or typed. */
  counted: number | undefined = undefined
  reason = 'Purchase'
  /** As the server has told it; undefined when it didn't. */
  newStock: number | undefined = undefined
  readonly entry: Entry<Sent, Shelf>
  /** It was seen not to have arrived: what stands there later may be a colleague's equal correction. */
  #wasMissing = false
  /** Others have moved the shelf since. From then on no figure proves anything. */
  #isMoved: Shelf | undefined
  /** What each try would make of the shelf: he may have corrected it. */
  readonly #promised = new Set<number>()

  constructor(app: App, { shopId, productId }: Pick<Adjustment, 'shopId' | 'productId'>) {
    super(app)
    const place = `${shopId}|${productId}`
    this.entry = new Entry<Sent, Shelf>(app, {
      form: `shelf|${place}`,
      typed: typedIn(this, 'type', 'counted', 'reason'),
      waits: false,
      day: 'none',
      request: () => ({ shopId, productId, quantity: this.quantity, type: this.type, reason: this.reason }),
      before: (sent) => this.#shelfOf(sent),
      look: this.#look,
      send: async ({ before: _, ...adjustment }, id) => {
        const answer = await app.get(StockService).adjustStock(adjustment, id)
        this.#tell(answer.success ? answer.data : undefined)
        return answer
      },
      read: readSent,
      onSaved: () => app.get(StockTaazgi).raise(),
      older: [
        {
          name: 'stock-adjustment',
          place,
          typed: ({ type, quantity: counted, reason }: Sent) => ({ type, counted, reason }),
        },
      ],
    })
    makeState(this, { entry: false })
  }

  get saving(): SureSave {
    return this.entry.saving
  }

  get quantity(): number {
    return this.counted ?? 1
  }

  change(typed: Partial<Typed>) {
    Object.assign(this, typed)
  }

  save = () => this.entry.save()

  #look = async (
    sent: Sent,
    { before = sent.before, since }: SentTry<Shelf>,
  ): Promise<boolean | string | undefined> => {
    const now = await this.#shelfOf(sent)
    if (!now || !before) return undefined
    const promised = before.quantity + (sent.type === 'add' ? sent.quantity : -sent.quantity)
    this.#promised.add(promised)
    if (this.#isMoved !== before) {
      // The old figure may be there again: the correction has come, and as many bottles were sold.
      if (now.quantity === before.quantity && now.updatedAt === before.updatedAt) {
        this.#wasMissing = true
        return false
      }
      const isByItself = now.updatedAt && Date.parse(now.updatedAt) - since.getTime() < ARRIVES_IN_MS
      if (now.quantity === promised && isByItself && !this.#wasMissing) {
        this.#tell(now.quantity)
        return true
      }
    }
    // Another of his tries explains the figure, and only that one is asked about.
    if (now.quantity !== promised && this.#promised.has(now.quantity)) return false
    this.#isMoved = before
    this.#tell(now.quantity)
    return this.app.get(Bhasha).of(adjustmentTexts).countShelf(now.quantity, before.quantity)
  }

  #tell(newStock: number | undefined) {
    runInAction(() => {
      this.newStock = newStock
    })
  }

  async #shelfOf({ shopId, productId }: Adjustment): Promise<Shelf | undefined> {
    const { success, data } = await this.app.get(ProductService).getStock(shopId)
    if (!success || !data) return undefined
    const { quantity = 0, updatedAt } = data.find((one) => one.productId === productId) ?? {}
    return { quantity, updatedAt: updatedAt?.toISOString() }
  }
}

const readSent = (json: JsonFields): Sent => ({
  shopId: json.required('text', 'shopId'),
  productId: json.required('text', 'productId'),
  quantity: json.required('number', 'quantity'),
  type: json.text('type') === 'remove' ? 'remove' : 'add',
  reason: json.required('text', 'reason'),
  before: json.object('before', (shelf) => ({
    quantity: shelf.required('number', 'quantity'),
    updatedAt: shelf.text('updatedAt'),
  })),
})
