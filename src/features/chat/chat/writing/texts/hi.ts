import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  andMore: (names, count) => `${names} और ${count} अन्य`,
  salesGroup: 'दुकान की बिक्री',
  dontReply: 'इस मैसेज का जवाब न दें',
  attach: 'फ़ोटो या PDF जोड़ें',
  file: 'PDF',
  ok: 'ठीक है',
  writeHere: 'मैसेज लिखें',
  draftNotKept: 'फ़ोन में इसे सँभालकर रखने की जगह नहीं है। निकलने से पहले थोड़ी जगह बना लें।',
  'group.reply_send_failed': 'मैसेज भेजने के लिए रखा नहीं जा सका। आपका लिखा हुआ और जिसका जवाब है, दोनों यहीं हैं।',
} satisfies SameAs<typeof en>
