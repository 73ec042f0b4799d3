import { InApp } from '#core/InApp.ts'
import { type JsonFields, objectOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { CashSlipForm } from './CashSlipForm.ts'

const PATH = '/api/sales/cash-slip'

/** The slip as the server has it, beside what its books say of the day. In rupees. */
export type CashSlip = Readonly<ReturnType<typeof readCashSlip>>

const readCashSlip = (slip: JsonFields) => ({
  version: slip.wholeNumber('version') ?? 1,
  slipTotal: slip.number('slip_total'),
  /** Missing until the day's sale is approved. */
  bookTotal: slip.number('kitab_total'),
  /** What the slip has more than the books. */
  difference: slip.number('fark'),
  beer: slip.number('kitab_beer'),
  note: slip.text('kitab_note') ?? '',
})

interface OfDay {
  readonly shopId: string
  readonly day: IsoDay
}

/** One slip for each shop and day: the same sent twice is its next version, and no second slip. */
export class CashSlipService extends InApp {
  readonly #server = this.app.get(ApiClient)

  /** The photos one by one, then the slip. Without all of them it isn't sent. */
  async submit(form: CashSlipForm, { shopId, day }: OfDay, photos: readonly Blob[]): Promise<ApiResponse<CashSlip>> {
    const urls: string[] = []
    for (const photo of photos) {
      const { success, data = [], said, reason } = await this.#upload(photo, { shopId, day })
      if (!success || data.length === 0) return new ApiResponse({ success: false, code: NOT_UPLOADED, said, reason })
      urls.push(...data)
    }
    return this.#server.post(PATH, {
      body: {
        shop_id: shopId,
        date: day,
        paytm: form.paytm ?? 0,
        night_cash: form.nightCash ?? 0,
        expense: form.expense ?? 0,
        expense_note: form.expenseNote,
        cash_baaki: form.cashLeft ?? 0,
        photo_urls: urls,
      },
      read: objectOf((answer: JsonFields) => answer.object('slip', readCashSlip) ?? NOTHING_SAID),
    })
  }

  #upload = (photo: Blob, { shopId, day }: OfDay) =>
    this.#server.uploadFile(`${PATH}/upload`, new File([photo], 'slip.jpg', { type: photo.type }), {
      additionalData: { shop_id: shopId, date: day },
      read: objectOf((answer: JsonFields) => {
        const urls = answer.value('photo_urls')
        return Array.isArray(urls) ? urls.filter((url): url is string => typeof url === 'string') : []
      }),
    })
}

/** One of the photos isn't there. */
export const NOT_UPLOADED = 'photo_not_uploaded'

const NOTHING_SAID: CashSlip = {
  version: 1,
  slipTotal: undefined,
  bookTotal: undefined,
  difference: undefined,
  beer: undefined,
  note: '',
}
