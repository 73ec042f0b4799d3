/*
 * The Hindi texts; `satisfies` makes the compiler compare them with en.ts, which is imported only
 * as a type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notOpened: 'यह पेज नहीं खुल सका',
  notOpenedHint: 'अपना इंटरनेट देखें और फिर कोशिश करें।',
  fault: 'इस पेज पर कुछ गड़बड़ हो गई',
  leave: 'इस पेज से जाएँ?',
  notSaved: 'यहाँ जो लिखा है, वह अभी सेव नहीं हुआ है।',
  goOn: 'यहाँ से जाएँ',
  stay: 'यहीं रहें',
} satisfies SameAs<typeof en>
