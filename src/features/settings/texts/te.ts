/*
 * Telugu texts for the language hint and for sending logs, typed after English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  languageExplained: 'మీకు మాత్రమే. మిగతావారి భాష మారదు.',
  'settings.log_bhejo': 'సహాయం కోసం లాగ్ పంపండి',
  'settings.log_galti': 'లాగ్ వెళ్లలేదు. మళ్లీ ప్రయత్నించండి.',
} satisfies SameAs<typeof en>
