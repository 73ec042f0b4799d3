import type { JsonFields } from '#core/json/JsonFields.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
import { readCashPerson } from '../cashPeople.ts'
import { notesFrom } from '../count/CountedNotes.ts'

/** Cash that somebody has taken to the bank, and what became of it. */
export type CashSubmission = Readonly<ReturnType<typeof readCashSubmission>>

const textOf = (deposit: JsonFields, ...keys: string[]) => deposit.nonEmptyText(...keys) ?? ''

export function readCashSubmission(deposit: JsonFields) {
  const createdAt = deposit.anyDateTime('created_at')
  return {
    id: textOf(deposit, 'id'),
    createdById: textOf(deposit, 'user_id', 'created_by_id'),
    createdByName:
      textOf(deposit, 'user_name', 'created_by_name') || (deposit.object('user', readCashPerson, 'skip')?.name ?? ''),
    shopName: textOf(deposit, 'shop_name') || (deposit.object('shop', (shop) => textOf(shop, 'name'), 'skip') ?? ''),
    shopId: textOf(deposit, 'shop_id'),
    /** In rupees. */
    amount: deposit.number('total_amount', 'amount') ?? 0,
    /** How many of each note; none when nobody has counted them. */
    notes: notesFrom((note) => deposit.wholeNumber(`notes_${note}`) || undefined),
    bankAccountId: textOf(deposit, 'bank_account_id'),
    bankAccountName: textOf(deposit, 'bank_account_name'),
    slipNumber: textOf(deposit, 'bank_slip_number', 'slip_number'),
    /** The day on which the cash was taken to the bank. */
    depositDay: dayOf(deposit.text('deposit_date') ?? ''),
    /** `depositDay`; if that is missing, the day on which the deposit was entered. */
    day: dayOf(deposit.text('deposit_date') ?? '') ?? (createdAt && businessToday(createdAt)),
    receiptPhotoUrl: textOf(deposit, 'receipt_photo_url'),
    /** "pending", "approved" or "rejected". */
    status: textOf(deposit, 'status') || 'pending',
    /** "receipt": nobody has counted the notes. */
    amountSource: textOf(deposit, 'amount_source') || 'counted',
    remark: textOf(deposit, 'notes'),
    rejectionReason: textOf(deposit, 'rejection_reason'),
    createdAt,
  }
}
