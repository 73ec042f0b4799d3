import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingTime } from '#core/pending/FormDay.ts'
import { LastingSave } from '#core/pending/LastingSave.ts'
import type { ListedEntry, SureSave } from '#core/pending/SureSave.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { bottleCount, lineCount, type StockTransfer, type StockTransferLine } from './StockTransfer.ts'
import { type NewTransfer, StockTransferService } from './StockTransferService.ts'

/** One request for bottles, made once whatever becomes of its answer: the receiver would confirm a second one, too. */
export class TransferRequest extends InApp {
  /** As the server has it, once it is saved. */
  sent: StockTransfer | undefined
  readonly #save: LastingSave<NewTransfer>

  /** `fromShopId`: what was on its way from there when the app ended comes back. */
  constructor(app: App, fromShopId = '') {
    super(app)
    this.#save = new LastingSave(app, {
      form: 'stock-transfer',
      place: fromShopId,
      read: readRequest,
      send: async (request, id) => {
        const answer = await app.get(StockTransferService).createTransferRequest(request, id)
        if (answer.success) this.sent = answer.data
        return answer
      },
      look: (request) => this.#look(request),
    })
  }

  get saving(): SureSave {
    return this.#save.saving
  }

  send = (request: NewTransfer) => this.#save.save(async () => request)
  bringBack = () => this.#save.bringBack()

  async #look(request: NewTransfer): Promise<ListedEntry[] | undefined> {
    const { success, data = [] } = await this.app.get(StockTransferService).getTransfers(request.fromShopId)
    if (!success) return undefined
    const equal = data
      .filter((one) => isSame(one, request))
      .map((one) => ({ one, by: this.#askerOf(one, request.transferDate) }))
    this.sent = (equal.find(({ by }) => by === this.app.session.getUserId()) ?? equal[0])?.one
    return equal.map(({ one, by }) => ({ id: one.id, at: one.createdAt, by }))
  }

  /** The server tells who has asked by his name alone, and that may have changed since. The moment that was sent is his. */
  #askerOf({ requestedByName, transferDate }: StockTransfer, sent: Date): string | undefined {
    const { session } = this.app
    const apart = Math.abs((transferDate?.getTime() ?? 0) - sent.getTime())
    if (apart === 0) return session.getUserId()
    const [name, mine] = [requestedByName, session.getUserName() ?? ''].map(plain)
    if (name && name === mine) return session.getUserId()
    // Some servers note whole seconds: then it may be his as well as a colleague's.
    return (apart < 1000 && transferDate?.getMilliseconds() === 0) || !mine ? undefined : name || undefined
  }
}

const plain = (name: string): string => name.trim().toLowerCase().replace(/\s+/g, ' ')

const isSame = (one: StockTransfer, { fromShopId, toShopId, lines }: NewTransfer): boolean =>
  one.fromShopId === fromShopId &&
  one.toShopId === toShopId &&
  lineCount(one) === lines.length &&
  bottleCount(one) === bottlesOf(lines)

const readRequest = (json: JsonFields): NewTransfer => ({
  fromShopId: json.required('text', 'fromShopId'),
  toShopId: json.required('text', 'toShopId'),
  lines: json.list('lines', readTransferLine),
  transferDate: json.required('dateTime', 'transferDate') as BookingTime,
  notes: json.text('notes'),
})

export const readTransferLine = (json: JsonFields): StockTransferLine => ({
  productId: json.required('text', 'productId'),
  productName: json.required('text', 'productName'),
  size: json.text('size') ?? '',
  available: json.required('number', 'available'),
  quantity: json.required('number', 'quantity'),
})
