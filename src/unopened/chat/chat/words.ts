import { fileSizeText } from '#data/chat/chat/attachedFile.ts'
import type { ChatAttachment } from '#data/chat/chat/ChatAttachment.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'

// The older chats speak Hinglish and Hindi in every language.

/** Under a file's name: "2 panne · 2 KB · PDF". */
export function fileLine({ pages, size, name }: Pick<ChatAttachment, 'pages' | 'size' | 'name'>): string {
  const count = pages > 0 && `${pages} ${pages === 1 ? 'panna' : 'panne'}`
  const kind = name.slice(name.lastIndexOf('.') + 1).toUpperCase()
  return [count, size > 0 && fileSizeText(size), kind].filter(Boolean).join(' · ')
}

/** What a message says, in one line. `photo`: how a look calls one without words. */
export function quotedWords({ hidden, body, attachments }: ChatMessage, photo: string): string {
  if (hidden) return 'ye message hata diya gaya'
  const [first] = attachments
  return body || (first?.kind === 'image' ? photo : (first?.name ?? ''))
}

interface KnownOfGroup {
  readonly kind: string
  /** Who is writing just now. */
  readonly typing: readonly string[]
  readonly isConnected: boolean
  readonly members: readonly string[]
}

const typingLine = (names: readonly string[]) => `${names.slice(0, 2).join(', ')} likh raha hai…`
const JOINING = 'jud raha hai…'

export function classicStatus({ kind, typing, isConnected, members }: KnownOfGroup): string {
  if (typing.length) return typingLine(typing)
  if (!isConnected) return JOINING
  if (kind === 'dm') return 'ek-se-ek baat'
  return members.length ? members.filter(Boolean).join(', ') : 'online'
}

export function recordStatus({ typing, isConnected, members }: Omit<KnownOfGroup, 'kind'>): string {
  if (typing.length) return typingLine(typing)
  return members.filter(Boolean).join(', ') || (isConnected ? '' : JOINING)
}

export interface LedgerMark {
  readonly text: string
  readonly tone: 'red' | 'teal' | 'amber'
}

const MARKS: readonly [LedgerMark, readonly string[]][] = [
  [{ text: 'रुका', tone: 'red' }, ['रुका', 'मना', 'reject', 'red lane', 'रोक']],
  [{ text: 'किताब में दर्ज', tone: 'teal' }, ['किताब में दर्ज', 'darj ho gaya', 'दर्ज हो गया']],
  [{ text: 'जाँच बाक़ी', tone: 'amber' }, ['pending', 'yellow lane', 'जाँच', 'जांच', 'मंज़ूर', 'मंजूर', 'किताब में लगेगा']],
]

/** How an entry stands, by the words of the accounts. The worst counts. */
export function ledgerMark(body: string): LedgerMark | undefined {
  const text = body.toLowerCase().normalize()
  return MARKS.find(([, words]) => words.some((word) => text.includes(word.normalize())))?.[0]
}
