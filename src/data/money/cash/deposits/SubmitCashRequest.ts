import { NOTES } from '#core/money/notes.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { localMidnight } from '#core/time/wireTime.ts'
import { type CountedNotes, rupeesOf } from '../count/CountedNotes.ts'

export interface SubmitCashRequest {
  readonly shopId: string
  /** In rupees. */
  readonly totalAmount: number
  readonly amountSource: 'counted' | 'receipt'
  /** Empty when the amount is from the receipt. */
  readonly notes: CountedNotes
  readonly bankAccountId: string | undefined
  readonly slipNumber: string
  readonly day: BookingDay
  readonly receiptPhotoUrl: string
  readonly remark: string
}

export const MOST_RUPEES = 9_999_999_999.99

/** Whether the amount is proved: by notes that add up to it, or by a receipt with account, number and photo. */
export function isValidDeposit(deposit: SubmitCashRequest): boolean {
  const { totalAmount, notes, amountSource, bankAccountId, slipNumber, receiptPhotoUrl } = deposit
  if (!(totalAmount > 0 && totalAmount <= MOST_RUPEES)) return false
  if ([...notes.values()].some((count) => count < 0)) return false
  const sum = rupeesOf(notes)
  if (amountSource === 'counted') return Math.abs(sum - totalAmount) < 0.005
  return sum === 0 && Boolean(bankAccountId && slipNumber.trim() && receiptPhotoUrl)
}

/** A deposit as it goes out, and as it lies on the phone until its end is known. Every key is always sent. */
export type DepositBody = Readonly<ReturnType<typeof submitBody>>

export const submitBody = (deposit: SubmitCashRequest) => ({
  shop_id: deposit.shopId,
  total_amount: deposit.totalAmount,
  amount_source: deposit.amountSource,
  ...Object.fromEntries(NOTES.map((note) => [`notes_${note}`, deposit.notes.get(note) ?? 0])),
  bank_account_id: deposit.bankAccountId ?? null,
  bank_slip_number: deposit.slipNumber.trim() || null,
  deposit_date: localMidnight(deposit.day),
  receipt_photo_url: deposit.receiptPhotoUrl || null,
  notes: deposit.remark.trim() || null,
})
