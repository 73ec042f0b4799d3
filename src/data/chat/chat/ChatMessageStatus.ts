import type { JsonFields } from '#core/json/JsonFields.ts'

/** How many have got and read one of the user's own messages. */
export type ChatMessageStatus = Readonly<ReturnType<typeof readChatMessageStatus>>

/** Throws for counts that can't be true: wrong ticks are worse than old ones. */
export function readChatMessageStatus(status: JsonFields) {
  const count = (key: string) => {
    const value = status.value(key)
    if (!Number.isInteger(value) || (value as number) < 0) throw new Error('Invalid receipt count')
    return value as number
  }
  const read = {
    messageId: status.required('text', 'message_id'),
    groupId: status.required('text', 'group_id'),
    tracked: status.required('flag', 'tracked'),
    recipientCount: count('recipient_count'),
    deliveredCount: count('delivered_count'),
    readCount: count('read_count'),
    sentAt: status.anyDateTime('sent_at'),
  }
  const { tracked, recipientCount, deliveredCount, readCount } = read
  const hasUntracked = !tracked && (readCount > 0 || deliveredCount > 0)
  if (readCount > deliveredCount || deliveredCount > recipientCount || hasUntracked) {
    throw new Error('Receipt counts disagree')
  }
  return read
}
