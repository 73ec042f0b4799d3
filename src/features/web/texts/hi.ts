/*
 * Hindi words for a web page that loads or is unavailable.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'sdui.web.loading': 'पेज खुल रहा है…',
  'sdui.web.not_available': 'यह पेज अभी नहीं खुल रहा।',
} satisfies SameAs<typeof en>
