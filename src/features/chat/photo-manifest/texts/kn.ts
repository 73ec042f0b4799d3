/*
 * The Kannada words; en is imported for its type alone.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default { photoList: 'ಫೋಟೋಗಳ ಪಟ್ಟಿ' } satisfies SameAs<typeof en>
