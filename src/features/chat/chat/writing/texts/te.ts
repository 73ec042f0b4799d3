/*
 * Holds the Telugu texts for writing in a group.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  andMore: (names, count) => `${names}, మరో ${count} మంది`,
  salesGroup: 'దుకాణం అమ్మకాలు',
  dontReply: 'ఈ సందేశానికి జవాబు వద్దు',
  attach: 'ఫోటో లేదా PDF జోడించండి',
  file: 'PDF',
  ok: 'సరే',
  writeHere: 'సందేశం రాయండి',
  draftNotKept: 'దీన్ని దాచి ఉంచడానికి ఫోన్\u200cలో చోటు లేదు. చాట్ మూసే ముందు కొంత చోటు ఖాళీ చేయండి.',
  'group.reply_send_failed': 'సందేశం వెళ్లలేదు. మీరు రాసినది ఇక్కడే ఉంది; మళ్ళీ పంపండి.',
} satisfies SameAs<typeof en>
