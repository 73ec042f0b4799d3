import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notOpened: 'यह पेज नहीं खुल सका',
  notOpenedHint: 'अपना इंटरनेट देखें और फिर कोशिश करें।',
  fault: 'इस पेज पर कुछ गड़बड़ हो गई',
} satisfies SameAs<typeof en>
