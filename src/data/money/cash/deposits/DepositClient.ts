import { InApp } from '#core/InApp.ts'
import { type JsonFields, objectOf } from '#core/json/JsonFields.ts'
import { sumRupees, toPaise } from '#core/money/rupees.ts'
import type { Around } from '#core/pending/AlreadyWritten.ts'
import type { Booking } from '#core/pending/Booking.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { isColleagues } from '#core/pending/isColleagues.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { notReadFirst } from '#core/pending/uponNow.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { isSameWording } from '#core/text/isSameWording.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
import { type CashSubmission, readCashSubmission } from './CashSubmission.ts'
import type { DepositBody, SubmitCashRequest } from './SubmitCashRequest.ts'

const CASH = '/api/finance/cash'
export const USUAL = 50
/** How many are read to find a deposit that isn't among the newest. */
const MANY = 1000

interface DepositSlip extends Pick<SubmitCashRequest, 'totalAmount' | 'slipNumber'> {
  readonly day: IsoDay
  readonly shopId?: string
}

interface Wanted {
  /** "" for all shops. */
  readonly shopId?: string | undefined
  readonly userId?: string | undefined
  readonly status?: 'pending' | 'approved' | 'rejected' | undefined
  readonly limit?: number
}

/** Cash on its way to the bank. Deposits don't wait in a queue for the network: the user sends them himself. */
export class DepositClient extends InApp {
  readonly #server = this.app.get(ApiClient)
  readonly #session = this.app.session

  /** Newest first. */
  getSubmissions = ({ shopId, userId, status, limit = USUAL }: Wanted) =>
    this.#server.get(`${CASH}/submissions`, {
      query: {
        ...(shopId && { shop_id: shopId }),
        ...(userId && { user_id: userId }),
        ...(status && { status }),
        limit: String(limit),
      },
      read: objectOf((answer: JsonFields) =>
        answer.requiredList(readCashSubmission, 'submissions', 'cash_deposits').filter(({ id }) => id),
      ),
    })

  /**
   * What the user has taken to the bank himself, and nobody has approved yet, in rupees. Until then the server counts it
   * among the cash that he holds, and who doesn't know that takes it there again.
   */
  async getTakenToBank(): Promise<ApiResponse<number>> {
    const answer = await this.#getOwnWaiting()
    if (!answer.data) return answer as ApiResponse<never>
    return ApiResponse.done(sumOf(answer.data))
  }

  async #getOwnWaiting(): Promise<ApiResponse<CashSubmission[]>> {
    const me = this.#session.getUserId()
    const answer = await this.getSubmissions({ userId: me, status: 'pending' })
    return answer.data ? ApiResponse.done(answer.data.filter((one) => !isColleagues(one.createdById, me))) : answer
  }

  /** The newest deposits, and below them older ones that still wait: otherwise nobody could find and decide them. */
  async getHistory(shopId: string, limit = USUAL) {
    const newest = await this.getSubmissions({ shopId, limit })
    // The server may answer with fewer than were asked for, though there are more.
    if (!newest.data || newest.data.length < Math.min(limit, USUAL)) return newest
    const waiting = await this.getSubmissions({ shopId, status: 'pending' })
    if (!waiting.data) return waiting
    return ApiResponse.done([...new Map([...newest.data, ...waiting.data].map((one) => [one.id, one])).values()])
  }

  /** Answers where the photo lies; "" when the server doesn't tell. */
  uploadReceipt = (photo: Blob) =>
    this.#server.uploadFile(`${CASH}/upload-receipt`, new File([photo], 'receipt.jpg', { type: photo.type }), {
      fileFieldName: 'receipt',
      read: objectOf((answer: JsonFields) => answer.nonEmptyText('receipt_url') ?? ''),
    })

  /**
   * Known by the address of its slip's photo, which no other deposit has. What is corrected has the same photo, so all else
   * is compared, too.
   */
  readonly booking: Booking<DepositBody> = {
    before: async () => [],
    look: async (deposit) => {
      const { data } = await this.getSubmissions({ userId: this.#session.getUserId() })
      return data?.some((one) => isThis(one, deposit))
    },
    around: ({ shop_id, total_amount, bank_slip_number, deposit_date }) =>
      this.slipsAround({
        shopId: shop_id,
        totalAmount: total_amount,
        day: dayOf(deposit_date)!,
        slipNumber: bank_slip_number ?? '',
      }),
    send: (deposit, id) => this.#server.post(`${CASH}/submit`, { body: withRequestId(deposit, id) }),
  }

  /**
   * What was taken to the bank that day and the day before. Nobody takes the same sum there twice a day, so his own of that
   * day is no reason to trust him. Some users are shown only their own.
   */
  async slipsAround({ shopId = '', totalAmount, day, slipNumber: number }: DepositSlip): Promise<Around | ApiResponse> {
    const answer = await this.getHistory(shopId)
    if (!answer.data) return notReadFirst(answer)
    const me = this.#session.getUserId()
    const there = answer.data
      .filter((one) => one.status !== 'rejected' && (one.day === day || one.day === addDays(day, -1)))
      .map(({ id, amount, createdById, createdByName, slipNumber, createdAt: at, ...one }) => {
        const isOwn = one.day !== day && !isColleagues(createdById, me)
        return { id, amount, number: slipNumber, details: [slipNumber, createdByName], at, isOwn }
      })
    return { mine: { amount: totalAmount, number }, there }
  }

  /** Approves it, or rejects it with a reason. */
  decide(saving: SureSave, { id, ...listed }: { id: string; shopId: string; userId?: string }, reason?: string) {
    const step = reason === undefined ? 'approve' : 'reject'
    const said = reason === undefined ? {} : { rejection_reason: reason }
    const send = (requestId: EntryId) =>
      this.#server.post(apiPath`/api/finance/cash/submissions/${id}/${step}`, { body: withRequestId(said, requestId) })
    const look = async () => {
      // Read with the same filter as the user's list: the deposit may not be among the newest of all shops.
      let { data } = await this.getSubmissions(listed)
      const find = () => data?.find((one) => one.id === id)
      if (data && data.length >= USUAL && !find()) ({ data } = await this.getSubmissions({ ...listed, limit: MANY }))
      const found = find()
      return found && { isDone: found.status === (reason === undefined ? 'approved' : 'rejected') }
    }
    return saving.save(send, look)
  }
}

const sumOf = (deposits: readonly CashSubmission[]) => sumRupees(deposits.map(({ amount }) => amount))

const isThis = (one: CashSubmission, sent: DepositBody) =>
  one.receiptPhotoUrl === sent.receipt_photo_url &&
  toPaise(one.amount) === toPaise(sent.total_amount) &&
  one.shopId === sent.shop_id &&
  isSameWording(one.slipNumber, sent.bank_slip_number ?? '') &&
  isSameWording(one.remark, sent.notes ?? '') &&
  one.depositDay === dayOf(sent.deposit_date) &&
  // Some servers tell only its name.
  (!one.bankAccountId || !sent.bank_account_id || one.bankAccountId === sent.bank_account_id)
