/*
 * Hindi texts for shares, checked against the English ones when the code is compiled.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  fileIsEmpty: 'फ़ाइल ख़ाली है',
  noRoomForIt: 'इस फ़ोन में जगह नहीं है',
  replaced: 'इसके बाद कुछ और शेयर हुआ',
  fromElsewhere: 'किसी और ऐप या पेज से',
} satisfies SameAs<typeof en>
