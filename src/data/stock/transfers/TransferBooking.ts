import { InApp } from '#core/InApp.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import type { Booking } from '#core/pending/Booking.ts'
import type { BookingTime } from '#core/pending/FormDay.ts'
import { knownByList } from '#core/pending/knownByList.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { bottlesByProduct } from '#data/stock/products/bottlesByProduct.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { bottleCount, lineCount, type StockTransfer, type StockTransferLine } from './StockTransfer.ts'
import { type NewTransfer, StockTransferService } from './StockTransferService.ts'
import { transfersAround } from './transfersAround.ts'

/** A request for bottles, on its way to the server. The receiver would confirm a second one, too. */
export class TransferBooking extends InApp {
  /** As the server has it, once that is known. */
  sent: StockTransfer | undefined
  readonly #service = this.app.get(StockTransferService)

  readonly booking: Booking<NewTransfer> = {
    ...knownByList(async (request) => {
      const { success, data = [] } = await this.#service.getTransfers(request.fromShopId)
      if (!success) return undefined
      const alike = await this.#service.withItems(data.filter((one) => mayBe(one, request)))
      // One whose goods can't be had may be it.
      if (alike.some(({ items }) => items.length === 0)) return undefined
      const equal = alike.filter((one) => reads(one, request))
      const me = this.app.session.getUserId()
      this.sent = equal.find((one) => this.#askerOf(one, request) === me) ?? equal[0]
      return equal.map((one) => ({ id: one.id, at: one.createdAt, by: this.#askerOf(one, request) }))
    }),
    around: (request) => transfersAround(this.app, request),
    send: async (request, id) => {
      const answer = await this.#service.createTransferRequest(request, id)
      if (answer.success) this.sent = answer.data
      return answer
    },
    read: readNewTransfer,
  }

  /** The server tells who has asked by his name alone, and that may have changed since. The moment that was sent is his. */
  #askerOf({ requestedByName, transferDate }: StockTransfer, sent: NewTransfer): string | undefined {
    const { session } = this.app
    const [name, mine] = [requestedByName, session.getUserName() ?? ''].map(plain)
    const isMine = transferDate?.getTime() === sent.transferDate.getTime() || name === mine
    return isMine ? session.getUserId() : name || undefined
  }
}

const plain = (name: string): string => name.trim().toLowerCase().replace(/\s+/g, ' ')

const mayBe = (one: StockTransfer, { fromShopId, toShopId, lines }: NewTransfer): boolean =>
  one.fromShopId === fromShopId &&
  one.toShopId === toShopId &&
  lineCount(one) === lines.length &&
  bottleCount(one) === bottlesOf(lines)

/** Whether it says the same as the form did. What a server doesn't list of it can't differ. */
function reads({ items, transferDate, notes }: StockTransfer, request: NewTransfer): boolean {
  const [listed, sent] = [bottlesByProduct(items), bottlesByProduct(request.lines)]
  return (
    listed.size === sent.size &&
    [...sent].every(([id, bottles]) => listed.get(id) === bottles) &&
    (!transferDate || businessToday(transferDate) === businessToday(request.transferDate)) &&
    (notes ?? request.notes ?? '') === (request.notes ?? '')
  )
}

const readNewTransfer = (json: JsonFields): NewTransfer => ({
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
