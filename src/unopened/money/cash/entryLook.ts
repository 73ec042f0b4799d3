import type { CashTransaction } from '#data/money/cash/CashTransaction.ts'

const DEBITS = [
  'collection_sent',
  'collection_given',
  'request_given',
  'submission',
  'expense',
  'return',
  'adjustment_debit',
]

/** By its type. One that nobody knows has come in, unless its amount says that it left his hands. */
export const isCredit = ({ transactionType, amount }: Pick<CashTransaction, 'transactionType' | 'amount'>): boolean =>
  amount >= 0 && !DEBITS.includes(transactionType.toLowerCase())

const LABELS: ReadonlyMap<string, string> = new Map([
  ['request_given', 'Money Sent'],
  ['request_received', 'Money Received'],
  ['collection_given', 'Cash Submitted'],
  ['collection_received', 'Cash Collected'],
])

/** "adjustment_credit" is "Adjustment Credit". */
export const typeWords = (type: string): string =>
  type
    .split('_')
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(' ')

export const typeLabel = (type: string): string => LABELS.get(type) ?? typeWords(type)

const TITLES: ReadonlyMap<string, string> = new Map([
  ['request_received', 'Money Received'],
  ['request_given', 'Money Sent'],
  ['sale', 'Sale Transaction'],
])

type Entry = Pick<CashTransaction, 'transactionType' | 'description'>

/** Whom the description names, before anything that the type says. */
export function entryTitle({ transactionType, description }: Entry): string {
  const named = (word: string) => description.split(word)[1]?.split('(')[0]?.trim()
  const [from, to] = [named('from'), named('for')]
  if (from !== undefined) return `Received from ${from}`
  if (to !== undefined) return `Sent to ${to}`
  return TITLES.get(transactionType) ?? (description || typeLabel(transactionType))
}

/** "assistant_manager" is "ASSISTANT MANAGER". */
export const roleWords = (role: string): string => role.replaceAll('_', ' ').toUpperCase()
