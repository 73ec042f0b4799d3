import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** Why a call to the server has failed, when the server itself says nothing. */
export const failureTexts = textArea<typeof en>('l10n/failures')
