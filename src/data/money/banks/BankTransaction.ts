import { isRealUuid } from '#core/ids/uuid.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingTime } from '#core/pending/FormDay.ts'

/** What went into a bank account or out of it. In rupees; the server alone computes balances. */
export type BankTransaction = Readonly<ReturnType<typeof readBankTransaction>>

export const readBankTransaction = (entry: JsonFields) => ({
  id: entry.required('text', 'id'),
  transactionType: entry.text('transaction_type') ?? 'adjustment',
  amount: entry.number('amount') ?? 0,
  balanceAfter: entry.number('balance_after') ?? 0,
  /** For what the server has booked it by itself, such as a supplier who was paid by UPI. */
  referenceId: [entry.anyText('reference_id')].find(isRealUuid),
  bankReferenceNo: entry.text('bank_reference_no'),
  transactionDate: entry.dateTime('transaction_date'),
  description: entry.text('description'),
  createdBy: entry.text('created_by'),
  createdAt: entry.dateTime('created_at'),
})

export interface RecordBankTransactionRequest {
  readonly transaction_type: string
  readonly amount: number
  readonly bank_reference_no: string | null
  readonly transaction_date: BookingTime
  readonly description: string | null
  readonly notes: string | null
}

/** Reads an entry that the phone has kept until it is settled. */
export const readRequest = (json: JsonFields): RecordBankTransactionRequest => ({
  transaction_type: json.required('text', 'transaction_type'),
  amount: json.required('number', 'amount'),
  bank_reference_no: json.text('bank_reference_no') ?? null,
  transaction_date: json.required('dateTime', 'transaction_date') as BookingTime,
  description: json.text('description') ?? null,
  notes: json.text('notes') ?? null,
})
