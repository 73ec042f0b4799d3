import { isJsonObject, type JsonFields } from '#core/json/JsonFields.ts'
import { dayOf } from '#core/time/readTime.ts'

/** A line of somebody's cash ledger. */
export type CashTransaction = Readonly<ReturnType<typeof readCashTransaction>>

export function readCashTransaction(line: JsonFields) {
  const params = line.value('params')
  return {
    id: line.required('text', 'id'),
    userId: line.text('user_id') ?? '',
    userName: line.text('user_name'),
    shopId: line.text('shop_id'),
    /** "sale", "collection_received", "collection_given", "submission" … */
    transactionType: line.text('transaction_type') ?? 'adjustment',
    /** In rupees; below zero when the owner of the ledger has given the cash away. */
    amount: line.number('amount') ?? 0,
    previousBalance: line.number('previous_balance') ?? 0,
    newBalance: line.number('new_balance') ?? 0,
    relatedEntityType: line.text('related_entity_type'),
    relatedEntityId: line.text('related_entity_id'),
    description: line.text('description') ?? '',
    transactionDate: line.dateTime('transaction_date'),
    /** The shop's day. The text alone won't do: it is in UTC, and until 5:30 in the morning names the day before. */
    day: dayOf(line.text('transaction_date') ?? ''),
    createdAt: line.dateTime('created_at'),
    counterpartyId: line.text('counterparty_id'),
    counterpartyName: line.text('counterparty_name'),
    /** Says with `params` what has happened, so that the app can put it into the user's language. */
    messageKey: line.text('message_key'),
    params: isJsonObject(params) ? params : undefined,
  }
}
