/*
 * Turns a ChatGroup and a ShopHaal into what the inbox shows: its wording, its filters and the
 * line about a shop's day. isNew serves both the badge in InboxRow and the filter, so the two
 * agree on what is unread.
 */
import { formatExactRupees } from '#core/money/rupees.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import type { OlderWords } from '#unopened/chat/chat/preview.ts'
import type { ShopHaal } from '#unopened/papers/evidence/ShopHaal.ts'

/** These screens speak Hindi in every language. */
export const words: OlderWords = {
  hidden: 'यह संदेश हटा दिया गया',
  image: 'पर्चा भेजा',
  file: 'फ़ाइल',
  noMessages: 'अभी कोई संदेश नहीं',
  newMessages: (count) => `${count} नए संदेश`,
  yesterday: 'कल',
}

export type InboxFilter = 'all' | 'needsYou' | 'shops'

export const FILTERS = [
  { value: 'all', label: 'सब', testId: 'chat-sab' },
  { value: 'needsYou', label: 'आपके लिए', testId: 'chat-aapke-liye' },
  { value: 'shops', label: 'दुकानें', testId: 'chat-dukaanein' },
] as const satisfies readonly { value: InboxFilter; label: string; testId: string }[]

export const EMPTY: Readonly<Record<InboxFilter, string>> = {
  all: 'कुछ नहीं मिला।',
  needsYou: 'अभी कुछ अटका नहीं है।',
  shops: 'कोई दुकान-समूह नहीं।',
}

export const isNew = ({ unread, muted }: ChatGroup): boolean => unread >= 1 && !muted

export function isShown(filter: InboxFilter, group: ChatGroup, haal: ShopHaal): boolean {
  if (filter === 'shops') return group.kind === 'shop'
  // An unclosed day needs the user only if at least one card can be approved by him here. This
  // brings up a muted chat too, which isNew alone would hide.
  const canDecide = haal.kind === 'dinBandNahi' && haal.cards.some(({ canApproveHere }) => canApproveHere)
  return filter === 'all' || isNew(group) || canDecide
}

/** How the shop's day stands, in place of the last words; nothing while nobody knows. */
export function dayLine({ kind, difference, quiet }: ShopHaal): string | undefined {
  // A difference of 0 or less is left out, and only the unclosed day is told.
  if (kind === 'dinBandNahi')
    return `⚠ Din band nahi hua${difference > 0 ? `, ${formatExactRupees(difference)} farak` : ''}`
  if (kind === 'dinBand') return '✓ Din band · ₹0 farak'
  // On undefined InboxRow falls back to the message preview.
  return kind === 'raat' ? quiet.messageHi : undefined
}
