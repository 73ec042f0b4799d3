import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  languageExplained: 'మీకు మాత్రమే. మిగతావారి భాష మారదు.',
  'settings.log_bhejo': 'సహాయం కోసం యాప్ రిపోర్ట్ పంపండి',
  'settings.log_galti': 'రిపోర్ట్ వెళ్లలేదు. మళ్ళీ ప్రయత్నించండి.',
  logOut: 'లాగ్ అవుట్',
  logOutOfPhone: 'ఈ ఫోన్ నుండి లాగ్ అవుట్ అవ్వాలా?',
  logOutExplained: 'తిరిగి రావాలంటే మీ ఫోన్ నంబర్\u200cతో మళ్ళీ లాగిన్ అవ్వాలి.',
  unsentStay: 'మీ సందేశాలు కొన్ని వెళ్లలేదు. వాటిని పంపాలంటే ఇదే ఫోన్\u200cలో మళ్ళీ లాగిన్ అవ్వాలి.',
  yesLogOut: 'అవును, లాగ్ అవుట్ చేయండి',
} satisfies SameAs<typeof en>
