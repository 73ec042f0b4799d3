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
    /** In rupees; below zero when it left his hands. */
    amount: line.number('amount') ?? 0,
    previousBalance: line.number('previous_balance') ?? 0,
    newBalance: line.number('new_balance') ?? 0,
    relatedEntityType: line.text('related_entity_type'),
    relatedEntityId: line.text('related_entity_id'),
    description: line.text('description') ?? '',
    transactionDate: line.dateTime('transaction_date'),
    /** Between midnight and 5:30 the text itself names the day before: it counts in UTC. */
    day: dayOf(line.text('transaction_date') ?? ''),
    createdAt: line.dateTime('created_at'),
    counterpartyId: line.text('counterparty_id'),
    counterpartyName: line.text('counterparty_name'),
    /** With `params`, what happened in words of any language. */
    messageKey: line.text('message_key'),
    params: isJsonObject(params) ? params : undefined,
  }
}
