/*
 * Hindi texts of the media preview, checked by `satisfies` against the English ones, of which only
 * the type is imported.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  caption: 'साथ में कुछ लिखें',
  notTaken: 'इन्हें भेजने के लिए रखा नहीं जा सका। फ़ोन में थोड़ी जगह बनाकर फिर कोशिश करें।',
  'tray.pick_failed': 'फ़ोटो या फ़ाइल नहीं खुली। फिर से चुनें।',
  addMore: 'और जोड़ें',
  removeThis: 'इसे हटाएँ',
  checkBeforeSending: 'भेजने से पहले देख लें',
} satisfies SameAs<typeof en>
