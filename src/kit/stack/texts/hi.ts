import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  resizeSheet: 'इस पैनल को ऊँचा या नीचा करें',
  notOpened: 'यह पेज नहीं खुल सका',
  notOpenedHint: 'अपना इंटरनेट देखें और फिर कोशिश करें।',
  fault: 'इस पेज पर कुछ गड़बड़ हो गई',
} satisfies SameAs<typeof en>
