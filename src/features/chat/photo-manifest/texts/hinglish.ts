/*
 * Hindi in Latin letters, held to the English keys by SameAs.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default { photoList: 'Photos ki suchi' } satisfies SameAs<typeof en>
