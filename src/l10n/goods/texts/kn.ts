/*
 * Names the kinds of drink in Kannada script, except that `foreignLiquor` and `imfl` both read
 * "IMFL" in Latin letters.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  beer: 'ಬಿಯರ್',
  lager: 'ಲಾಗರ್ ಬಿಯರ್',
  whisky: 'ವಿಸ್ಕಿ',
  rum: 'ರಮ್',
  vodka: 'ವೋಡ್ಕಾ',
  gin: 'ಜಿನ್',
  brandy: 'ಬ್ರಾಂಡಿ',
  wine: 'ವೈನ್',
  redWine: 'ರೆಡ್ ವೈನ್',
  whiteWine: 'ವೈಟ್ ವೈನ್',
  countryLiquor: 'ದೇಶಿ ಮದ್ಯ',
  foreignLiquor: 'IMFL',
  imfl: 'IMFL',
  other: 'ಇತರೆ',
} satisfies SameAs<typeof en>
