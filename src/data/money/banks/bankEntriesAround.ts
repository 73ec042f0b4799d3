import type { App } from '#core/App.ts'
import type { Around } from '#core/pending/AlreadyWritten.ts'
import { isColleagues } from '#core/pending/isColleagues.ts'
import { notReadFirst } from '#core/pending/uponNow.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { isRefusal } from '#core/server/isRefusal.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { DepositClient } from '#data/money/cash/deposits/DepositClient.ts'
import type { BankTransaction, RecordBankTransactionRequest } from './BankTransaction.ts'
import { entryType } from './bankRules.ts'

/**
 * The account's entries of that day, and for money in also the slips of cash that was taken to the bank: the server books
 * them by itself once they are approved.
 */
export async function bankEntriesAround(
  app: App,
  request: RecordBankTransactionRequest,
  list: () => Promise<ApiResponse<BankTransaction[]>>,
): Promise<Around | ApiResponse> {
  const { transaction_type: type, amount, bank_reference_no: reference } = request
  const day = businessToday(request.transaction_date)
  const mine = { amount, number: reference ?? '' }
  const [answer, slips] = await Promise.all([
    list(),
    type === 'deposit'
      ? app.get(DepositClient).slipsAround({ totalAmount: amount, day, slipNumber: mine.number })
      : undefined,
  ])
  if (!answer.data) return notReadFirst(answer)
  // Not everybody may see them.
  if (slips instanceof ApiResponse && !isRefusal(slips.statusCode)) return slips
  const ofSlips = slips && !(slips instanceof ApiResponse) ? slips.there.filter(({ id }) => id) : []
  const isSlip = ({ referenceId }: BankTransaction) => ofSlips.some(({ id }) => id === referenceId)
  const isMeant = (one: BankTransaction) =>
    entryType(one.transactionType) === type &&
    businessToday(one.transactionDate ?? one.createdAt ?? new Date(0)) === day &&
    !isSlip(one)
  const me = app.session.getUserId()
  const entries = answer.data.filter(isMeant).map((one) => {
    const { id, amount, bankReferenceNo, description, createdAt: at, referenceId, createdBy } = one
    // Of what was booked by itself its own payer may know nothing.
    const isOwn = !referenceId && !isColleagues(createdBy, me)
    return { id, amount, number: bankReferenceNo, details: [bankReferenceNo, description], at, isOwn }
  })
  return { mine, there: [...entries, ...ofSlips.map((one) => ({ ...one, isOwn: false }))] }
}
