import type { TextsOf } from '#l10n/texts.ts'
import { UNREAD } from './readExtractedRow.ts'
import type { readSaleTexts } from './texts/index.ts'

/** A row's name on the screen: what stands there for a name that nobody could read is said in the reader's language. */
export const shownName = (t: TextsOf<typeof readSaleTexts>, name: string): string =>
  name === UNREAD ? t.unread : name || t.unnamed
