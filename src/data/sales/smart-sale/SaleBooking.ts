import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { isRefusal } from '#core/server/isRefusal.ts'
import { SmartSaleService } from './SmartSaleService.ts'

/** Only then has the server looked at the sale itself. Who is turned away before that learns nothing of an earlier try. */
const ABOUT_THE_SALE = [400, 409, 422]

type MakeSale = () => Promise<string | ApiResponse | undefined>

interface SentSale {
  readonly answer: ApiResponse
  readonly payload: string
}

/**
 * The booking of one read sale. What was sent stays as it is until the server has answered: with the same key and other
 * rows it would answer for the first ones, and the corrected sale would be in no book.
 */
export class SaleBooking {
  /** unknown: it may be booked. */
  state: 'open' | 'sending' | 'unknown' | 'booked'
  /** What was sent, and neither taken nor refused yet. */
  payload: string | undefined
  readonly #call: (payload: string) => Promise<ApiResponse>

  /** `call` brings the payload to the server; as a sale with its payment unless given. */
  constructor(
    app: App,
    payload?: string,
    call: (payload: string) => Promise<ApiResponse> = app.get(SmartSaleService).finalizeSmartSale,
  ) {
    this.#call = call
    this.payload = payload
    this.state = payload ? 'unknown' : 'open'
    makeState(this)
  }

  /** Nothing of the sale may change now. */
  get isLocked(): boolean {
    return this.state !== 'open'
  }

  /**
   * Sends what may have arrived once more, word for word; else what `make` gives, once `keep` has it on the disk. `make`
   * may answer why nothing is sent. undefined for a second tap, and when the user doesn't want it.
   */
  async send(make: MakeSale, keep: () => Promise<void>): Promise<SentSale | undefined> {
    if (this.state === 'sending' || this.state === 'booked') return undefined
    const mayBeThere = this.state === 'unknown'
    this.state = 'sending'
    const payload = this.payload ?? (await this.prepare(make))
    if (typeof payload !== 'string') return payload && { answer: payload, payload: '' }
    if (!mayBeThere) await keep().catch((error) => AppLogger.error('A sale is sent that the phone can’t keep', error))
    const answer = await this.#call(payload)
    runInAction(() => {
      this.state = endOf(answer, mayBeThere)
      if (this.state !== 'unknown') this.payload = undefined
    })
    return { answer, payload }
  }

  private async prepare(make: MakeSale): ReturnType<MakeSale> {
    let made: Awaited<ReturnType<MakeSale>>
    try {
      made = await make()
      return made
    } finally {
      runInAction(() => {
        if (typeof made === 'string') this.payload = made
        else this.state = 'open'
      })
    }
  }
}

function endOf({ success, mayHaveArrived, statusCode = 0 }: ApiResponse, mayBeThere: boolean) {
  if (success) return 'booked'
  if (mayBeThere) return ABOUT_THE_SALE.includes(statusCode) ? 'open' : 'unknown'
  return isRefusal(statusCode) || !mayHaveArrived ? 'open' : 'unknown'
}
