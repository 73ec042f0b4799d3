/*
 * The Telugu words, under the same key as the English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default { photoList: 'ఫోటోల జాబితా' } satisfies SameAs<typeof en>
