/*
 * Gives the pen's words in Hindi, in Devanagari letters, under the same keys as the other
 * languages. The English texts are imported as a type only, so they serve the check at the end and
 * are not loaded along with these.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'pen.draw': 'फ़ोटो पर लिखें',
  'pen.done': 'हो गया',
  'pen.undo': 'वापस (दबाए रखें: सब हटाएँ)',
  'pen.close': 'बंद करें',
  'pen.text': 'लिखाई',
  'pen.tool.pen': 'पेन',
  'pen.tool.marker': 'मार्कर',
  'pen.tool.circle': 'गोला',
  'pen.tool.arrow': 'तीर',
  'pen.tool.blur': 'धुंधला',
  'pen.width': 'लकीर की मोटाई',
  'pen.colour': 'रंग',
  'pen.caption': 'कुछ लिखें…',
  'pen.send': 'भेजें',
  'pen.discard': 'बनाया हुआ हटा दें?',
  'pen.discard_yes': 'हटाएँ',
  'pen.discard_no': 'रहने दें',
  'pen.open_failed': 'फ़ोटो नहीं खुली। फिर कोशिश करें।',
  'pen.save_failed': 'बनाया हुआ सेव नहीं हुआ। फिर कोशिश करें।',
} satisfies SameAs<typeof en>
