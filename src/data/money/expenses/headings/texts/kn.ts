/*
 * Kannada names of the built-in headings, keyed by heading id.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  godam_charges: 'ಗೋದಾಮು ಖರ್ಚು',
  transport: 'ಸಾಗಣೆ',
  license_fee: 'ಲೈಸೆನ್ಸ್ ಶುಲ್ಕ',
  staff_salary: 'ಸಿಬ್ಬಂದಿ ಸಂಬಳ',
  shop_rent: 'ಅಂಗಡಿ ಬಾಡಿಗೆ',
  utilities: 'ನೀರು, ಫೋನ್ ಇತ್ಯಾದಿ',
  breakage: 'ಒಡೆದದ್ದು/ಸೋರಿದ್ದು',
  cooler_rent: 'ಕೂಲರ್ ಬಾಡಿಗೆ',
  loading_unloading: 'ಲೋಡಿಂಗ್/ಅನ್\u200cಲೋಡಿಂಗ್',
  muneem: 'ಲೆಕ್ಕಿಗರು',
  electricity: 'ವಿದ್ಯುತ್',
  cleaning: 'ಸ್ವಚ್ಛತೆ',
  police_local: 'ಲೋಕಲ್/ಪೊಲೀಸ್',
  misc: 'ಇತರೆ ಖರ್ಚು',
} satisfies SameAs<typeof en>
