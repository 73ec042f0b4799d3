import type { App } from '#core/App.ts'
import { type ListedEntry, SureSave } from '#core/pending/SureSave.ts'
import { bottleCount, lineCount, type StockTransfer } from './StockTransfer.ts'
import { type NewTransfer, StockTransferService } from './StockTransferService.ts'

/** One request for bottles, made once whatever becomes of its answer: the receiver would confirm a second one, too. */
export class TransferRequest {
  readonly saving: SureSave
  /** As the server has it, once it is saved. */
  sent: StockTransfer | undefined
  readonly #app: App

  constructor(app: App) {
    this.#app = app
    this.saving = new SureSave(app, undefined)
  }

  send(request: NewTransfer) {
    const service = this.#app.get(StockTransferService)
    return this.saving.save(
      async () => {
        const answer = await service.createTransferRequest(request)
        if (answer.success) this.sent = answer.data
        return answer
      },
      async () => {
        const { success, data = [] } = await service.getTransfers(request.fromShopId)
        if (!success) return undefined
        const equal = data
          .filter((one) => isSame(one, request))
          .map((one) => ({ one, by: this.#askerOf(one, request.transferDate) }))
        this.sent = (equal.find(({ by }) => by === this.#app.session.getUserId()) ?? equal[0])?.one
        return equal.map(({ one, by }): ListedEntry => ({ id: one.id, at: one.createdAt, by }))
      },
    )
  }

  /** The server tells who has asked by his name alone, and that may have changed since. The moment that was sent is his. */
  #askerOf({ requestedByName, transferDate }: StockTransfer, sent: Date): string | undefined {
    const { session } = this.#app
    // Some servers note whole seconds.
    if (transferDate && Math.abs(transferDate.getTime() - sent.getTime()) < 1000) return session.getUserId()
    const [name, mine] = [requestedByName, session.getUserName() ?? ''].map(plain)
    return name && mine ? (name === mine ? session.getUserId() : name) : undefined
  }
}

const plain = (name: string): string => name.trim().toLowerCase().replace(/\s+/g, ' ')

const isSame = (one: StockTransfer, { fromShopId, toShopId, lines }: NewTransfer): boolean =>
  one.fromShopId === fromShopId &&
  one.toShopId === toShopId &&
  lineCount(one) === lines.length &&
  bottleCount(one) === lines.reduce((sum, { quantity }) => sum + quantity, 0)
