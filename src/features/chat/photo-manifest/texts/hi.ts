/*
 * The Hindi words, checked against the shape of the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default { photoList: 'फ़ोटो की सूची' } satisfies SameAs<typeof en>
