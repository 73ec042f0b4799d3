import type { JsonFields } from '#core/json/JsonFields.ts'
import { readCashPerson } from './cashPeople.ts'

/** Cash that one person has handed to another, who has to confirm that he got it. */
export type CashCollection = Readonly<ReturnType<typeof readCashCollection>>

/** Whether this user receives the cash: otherwise he would read that he has given it away. */
export const isFor = ({ toUserId }: CashCollection, userId: string | undefined): boolean =>
  toUserId !== '' && toUserId === userId

export const readCashCollection = (collection: JsonFields) => ({
  id: collection.required('text', 'id'),
  fromUserId: collection.text('from_user_id') ?? '',
  toUserId: collection.text('to_user_id') ?? '',
  shopId: collection.text('shop_id') ?? '',
  /** In rupees. */
  amount: collection.number('amount') ?? 0,
  collectionDate: collection.dateTime('collection_date'),
  notes: collection.text('notes'),
  status: collection.text('status') ?? 'pending',
  expiresAt: collection.dateTime('expires_at'),
  approvedAt: collection.dateTime('approved_at'),
  approvedById: collection.text('approved_by_id'),
  rejectedAt: collection.dateTime('rejected_at'),
  rejectReason: collection.text('reject_reason'),
  createdAt: collection.dateTime('created_at'),
  fromUser: collection.object('from_user', readCashPerson),
  toUser: collection.object('to_user', readCashPerson),
})
