/*
 * Hindi in Latin letters for chat groups and their papers, checked against the English texts at
 * compile time. `{n}` must stay as it is, since the count goes there.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'group.unread_1': '1 message nahi padha',
  'group.unread_n': '{n} message nahi padhe',
  'group.reply': 'Jawab dein',
  'group.copy': 'Copy karein',
  'group.copied': 'Copy ho gaya',
  'group.reply_you': 'Aap',
  'group.reply_photo': 'Photo',
  'tray.review_delivery_pending': 'Desk is parche ko jaanchega. Tab tak koi paisa darj nahi hoga.',
  'tray.review_delivery_failed': 'Parcha desk tak nahi pahuncha.',
  'tray.purchase_source_review_pending': 'Desk is bill ko jaanch raha hai. Abhi darj nahi hua.',
} satisfies SameAs<typeof en>
