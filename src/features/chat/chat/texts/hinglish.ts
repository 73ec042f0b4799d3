/*
 * Gives the group chat screen its words in Hindi written with Latin letters. `satisfies` checks
 * the keys against the type of the English texts when compiling, and leaves the object its own
 * type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * `{n}` has to stay as it is in a translated text, since the number takes its place.
 */
export default {
  'group.unread_1': '1 message nahi padha',
  'group.unread_n': '{n} message nahi padhe',
  'group.reply': 'Jawab',
  'group.copy': 'Copy karein',
  'group.copied': 'Copy ho gaya',
  'group.not_copied': 'Copy nahi hua',
  'group.reply_you': 'Aap',
  'group.reply_photo': 'Photo',
  messagesDidNotLoad: 'Message nahi khule.',
  notAMember: 'Aap is group mein nahi hain. Manager se kahiye ki aapko jodein.',
  'tray.review_delivery_pending': 'Hamari team yeh kaagaz jaanchegi. Tab tak koi paisa darj nahi hoga.',
  'tray.purchase_source_review_pending': 'Hamari team is bill ko jaanchegi. Tab tak stock nahi badhega.',
  'tray.review_delivery_failed': 'Kaagaz hamari team tak nahi pahuncha.',
} satisfies SameAs<typeof en>
