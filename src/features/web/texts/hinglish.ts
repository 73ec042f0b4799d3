/*
 * Hindi in Latin letters for a page loading or unavailable.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'sdui.web.loading': 'Page khul raha hai…',
  'sdui.web.not_available': 'Yeh page abhi nahi khul raha.',
} satisfies SameAs<typeof en>
