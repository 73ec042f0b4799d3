/*
 * Holds the Hindi texts for writing in a group, under the same keys as the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // `satisfies` gives both parameters their types from the English function.
  andMore: (names, count) => `${names} और ${count} अन्य`,
  salesGroup: 'दुकान की बिक्री',
  dontReply: 'इस मैसेज का जवाब न दें',
  attach: 'फ़ोटो या PDF जोड़ें',
  file: 'PDF',
  ok: 'ठीक है',
  writeHere: 'मैसेज लिखें',
  draftNotKept: 'फ़ोन में जगह नहीं है। चैट बंद करेंगे तो आपका लिखा हुआ मिट जाएगा। पहले फ़ोन में थोड़ी जगह बनाएँ।',
  'group.reply_send_failed': 'मैसेज नहीं गया। आपका लिखा हुआ यहीं है, फिर से भेजें।',
} satisfies SameAs<typeof en>
