import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What only the workspace Accounts says. */
export const accountsTexts = textArea<typeof en>('features/accounts')
