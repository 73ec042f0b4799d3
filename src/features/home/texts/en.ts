/*
 * Holds the home's English texts, and its type is the pattern for the area: index.ts builds
 * homeTexts on it, and the other languages are checked against it with "satisfies". A renamed key
 * or a changed parameter therefore has to be followed there and wherever the text is used. Texts
 * with a number in them are functions, so that each language can build its own sentence.
 */
import { plural } from '#l10n/texts.ts'

export default {
  // Workspaces
  workspaces: 'Workspaces',
  calls: 'Calls',
  accounts: 'Accounts',
  'group.pick_chat': 'Pick a conversation',
  'group.pick_chat_hint': 'Shop groups and team chats open here, side by side with the list.',

  // The list of chats
  searchShopsAndChats: 'Search shops and chats',
  allChats: 'All chats',
  unread: 'Unread',
  chatsDidNotLoad: 'Could not load chats. Try again.',
  newChat: 'New chat',
  noConversations: 'No conversations found',
  tryDifferentName: 'Try a different name or clear your filters.',
  allCaughtUp: 'You’re all caught up',
  noUnread: 'No unread conversations in this view.',
  shopAccounts: 'Shop accounts',
  groupsAndPeople: 'Groups and people',
  noChats: 'No chats yet.',
  noGroupYet: 'No group yet',
  noMessagesYet: 'No messages yet',
  photo: 'Photo',
  file: 'File',
  messageHidden: 'This message was removed',
  // A function and not a fixed join, so a language may set name and text apart in its own way.
  nameAndText: (name: string, text: string) => `${name}: ${text}`,
  showAll: 'Show all',
  // The wording for many comes first, the one for a single item last.
  unreadCount: (n: number) => plural(n, `${n} unread`, '1 unread'),
  muted: 'Muted',

  // What waits
  salesWait: (n: number) => plural(n, `For you · ${n} sales`, 'For you · 1 sale'),
  salesWaitExplained: (n: number) =>
    plural(n, `${n} sales are waiting for your approval`, '1 sale is waiting for your approval'),
  whoseSales: 'Which shop’s sales?',
  cashAsked: (n: number) => plural(n, `${n} people ask you for cash`, '1 person asks you for cash'),
  cashAskedHint: 'Open to hand over or decline',

  // What can't be opened
  cashWaits: (n: number) => plural(n, `${n} sums of cash wait for your yes`, '1 sum of cash waits for your yes'),
  cashWaitsHint: 'Handed to you, or taken to the bank',
  whoseCash: 'Which shop’s cash?',
  groupNotFound: 'This chat wasn’t found. It may have been closed, or you are no longer a member.',
  recordNotOpened: 'This sale could not be opened.',
  shopHasNoGroup: 'This shop has no group yet.',
}
