/*
 * Chooses what a chat's row says and when it last spoke, out of two sources: the group as the list
 * has it, and the newest message on this phone. Each source is first turned into a text of its
 * own, "" when it has nothing to say, and then the two are weighed by age. Sequence numbers settle
 * the age when both sides have one above 0, otherwise the times do.
 */
import type { JsonObject } from '#core/json/JsonFields.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { type ChatMessage, speakerOf } from '#data/chat/chat/ChatMessage.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { homeTexts } from './texts/index.ts'

export interface Words {
  readonly t: TextsOf<typeof homeTexts>
  /** What a message of the server says in the reader's language; "" when it isn't one, or can't be said yet. */
  readonly serverText: (metadata: JsonObject) => string
}

/** The last words of a group, from whoever knows the newer ones: the list, or this phone. */
export function inboxPreviewText(group: ChatGroup, newest: ChatMessage | undefined, words: Words): string {
  const own = groupPreviewText(group, words)
  const seen = newest && messagePreviewText(newest, words, group.kind === 'dm')
  // At the same number the phone's copy wins, unless the list says the message was hidden since.
  // An older message still serves when the list has no words.
  const useSeen = newest && (isNewer(newest, group) || (isLastOf(newest, group) && !group.lastHidden) || !own)
  return (useSeen && seen) || own || words.t.noMessagesYet
}

/** When the group last spoke. */
export function lastActivity(group: ChatGroup, newest: ChatMessage | undefined): Date | undefined {
  if (!newest) return group.lastAt
  // With numbers on both sides the clocks aren't asked: 4 against 5 gives the list's time, even if
  // the message's own is later.
  if (newest.seq > 0 && group.lastSeq > 0) {
    const isSeenNewer = group.lastSeq < newest.seq || (group.lastSeq === newest.seq && !group.lastHidden)
    return isSeenNewer ? newest.createdAt : group.lastAt
  }
  return !group.lastAt || newest.createdAt > group.lastAt ? newest.createdAt : group.lastAt
}

/** Whether the phone has heard more of the group than its list tells. */
export function isNewer({ seq, createdAt }: ChatMessage, { lastSeq, lastAt }: ChatGroup): boolean {
  if (seq > 0 && lastSeq > 0) return seq > lastSeq
  return !lastAt || createdAt > lastAt
}

function isLastOf({ seq, createdAt }: ChatMessage, { lastSeq, lastAt }: ChatGroup): boolean {
  if (seq > 0 && lastSeq > 0) return seq === lastSeq
  // Two Date objects are equal under === just when they are the same object, so their milliseconds
  // are compared.
  return createdAt.getTime() === lastAt?.getTime()
}

function groupPreviewText(group: ChatGroup, { t, serverText }: Words): string {
  if (group.lastHidden) return t.messageHidden
  const fromServer = firstLine(serverText(group.lastMetadata))
  const text = fromServer || group.lastBody.trim() || mediaName(group, t)
  if (!text) return ''
  const sender = group.lastSender.trim()
  const speaker = sender || group.lastActor
  // The server's words need their speaker even in a dm, and the actor steps in when there is no
  // sender.
  if (fromServer && speaker) return t.nameAndText(speaker, text)
  return group.kind !== 'dm' && sender ? t.nameAndText(sender, text) : text
}

function mediaName({ lastMediaKind, lastMediaName }: ChatGroup, t: Words['t']): string {
  if (lastMediaKind === 'image') return t.photo
  // A file goes by its name, else by the general word; without a kind the result is "".
  return lastMediaName || (lastMediaKind && t.file)
}

function messagePreviewText(message: ChatMessage, { t, serverText }: Words, dm: boolean): string {
  if (message.hidden) return t.messageHidden
  const text = serverText(message.metadata).trim() || message.body.trim() || attachedName(message, t)
  if (!text) return ''
  if (message.kind === 'system') {
    const speaker = speakerOf(message)
    // Behind a name there is room for one line: "Sale posted\nby hand" becomes "Meena: Sale
    // posted".
    return speaker ? t.nameAndText(speaker, firstLine(text)) : text
  }
  const sender = message.senderName.trim()
  return !dm && sender ? t.nameAndText(sender, text) : text
}

function attachedName({ kind, attachments, localMediaPaths }: ChatMessage, t: Words['t']): string {
  // Pictures still lying on this phone count as a photo before any attachment is listed.
  if (kind === 'image' || attachments.some((one) => one.kind === 'image') || localMediaPaths.length) return t.photo
  return attachments.length ? t.file : ''
}

/**
 * Trimmed before the split, so that blank lines at the start don't become the answer. A split by
 * '\n' yields at least one part, which is why the "!" holds.
 */
const firstLine = (text: string) => text.trim().split('\n', 1)[0]!.trim()
