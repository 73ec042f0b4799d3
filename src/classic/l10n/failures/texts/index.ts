import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What the app's own calls say when they fail. */
export const failureTexts = textArea<typeof en>('classic/l10n/failures')
