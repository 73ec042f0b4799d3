/*
 * Gives the group chat screen its words in Telugu, held by `satisfies` against the type of the
 * English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'group.unread_1': '1 చదవని సందేశం',
  'group.unread_n': '{n} చదవని సందేశాలు',
  'group.reply': 'జవాబు',
  'group.copy': 'కాపీ చేయండి',
  'group.copied': 'కాపీ అయింది',
  'group.not_copied': 'కాపీ కాలేదు',
  'group.reply_you': 'మీరు',
  'group.reply_photo': 'ఫోటో',
  messagesDidNotLoad: 'సందేశాలు లోడ్ కాలేదు.',
  notAMember: 'మీరు ఈ గ్రూప్\u200cలో లేరు. మిమ్మల్ని చేర్చమని మేనేజర్\u200cను అడగండి.',
  'tray.review_delivery_pending': 'మా బృందం ఈ కాగితాన్ని తనిఖీ చేస్తుంది. అప్పటి వరకు డబ్బు నమోదు కాదు.',
  'tray.purchase_source_review_pending': 'మా బృందం ఈ బిల్లును తనిఖీ చేస్తుంది. అప్పటి వరకు స్టాక్ పెరగదు.',
  'tray.review_delivery_failed': 'కాగితం మా బృందానికి చేరలేదు.',
} satisfies SameAs<typeof en>
