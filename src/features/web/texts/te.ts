/*
 * Telugu words for a web page that loads or is unavailable.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'sdui.web.loading': 'పేజీ తెరుచుకుంటోంది…',
  'sdui.web.not_available': 'ఈ పేజీ ఇప్పుడు అందుబాటులో లేదు.',
} satisfies SameAs<typeof en>
