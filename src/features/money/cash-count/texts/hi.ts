/*
 * The Hindi words for counting cash, held against the English object by satisfies, from which the
 * day parameters also take their type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'count.saving': 'गिनती सेव हो रही है…',
  'count.storage_error': 'यह गिनती इस फ़ोन में सेव नहीं हुई। यह पेज खुला रखें और फिर कोशिश करें।',
  'count.saved': 'गिनती इस ग्रुप में दर्ज हो गई',
  'count.invalid': 'हर नोट की गिनती 0 से 999999 तक पूरी संख्या में लिखें। 0 तभी लिखें जब वह नोट एक भी न हो।',
  'count.receipt': 'रसीद',
  'count.recorded_at': 'दर्ज होने का समय',
  'count.group': 'इस दुकान का ग्रुप चुनें',
  'count.no_group': 'इस दुकान का ऐसा कोई ग्रुप नहीं है जिसमें आप नकद गिनती भेज सकें।',

  // A count of another day that lies on the phone
  notSentYet: (day) => `${day} की गिनती अभी भेजी नहीं गई है`,
  goOnWithIt: 'वही गिनती पूरी करें',
  // The day stands first here and last in English, which is why the whole sentence is a function.
  countDay: (day) => `${day} का नकद गिनें`,
} satisfies SameAs<typeof en>
