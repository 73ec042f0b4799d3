/*
 * Holds the Kannada words for licenses and failed excise calls, keyed like the English table. The
 * license codes, such as FL-2A, stay in Latin letters; only the description behind them is
 * translated, and IMFL is kept.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // How a licence stands
  expired: 'ಅವಧಿ ಮುಗಿದಿದೆ',
  active: 'ಚಾಲ್ತಿಯಲ್ಲಿದೆ',
  expiringIn: (n) => plural(n, `ಬೇಗ ಮುಗಿಯುತ್ತದೆ (${n} ದಿನದಲ್ಲಿ)`, `ಬೇಗ ಮುಗಿಯುತ್ತದೆ (1 ದಿನದಲ್ಲಿ)`, `ಇಂದು ಕೊನೆಯ ದಿನ`),
  fl2a: 'FL-2A (IMFL + ಬಿಯರ್ + ವೈನ್)',
  fl17: 'FL-17 (ದೇಶಿ ಮದ್ಯ + ಬಿಯರ್)',
  cl2: 'CL-2 (ಗೋದಾಮಿನ ಲೈಸೆನ್ಸ್)',
  composite: 'COMPOSITE (ಎಲ್ಲಾ ವಿಧಗಳು)',

  // Refusals, before the server's own words
  licensesNotLoaded: 'ಲೈಸೆನ್ಸ್ ಪಟ್ಟಿ ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  notRenewed: 'ಹೊಸ ಕೊನೆಯ ದಿನಾಂಕ ದಾಖಲಾಗಲಿಲ್ಲ',
  feeNotPaid: 'ಕಟ್ಟಿದ ಶುಲ್ಕ ದಾಖಲಾಗಲಿಲ್ಲ',
  reportsNotLoaded: 'ದಿನದ ವರದಿಗಳು ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  reportNotMade: 'ವರದಿ ತಯಾರಾಗಲಿಲ್ಲ',
  reportNotUploaded: 'ವರದಿ ಪೋರ್ಟಲ್\u200cಗೆ ಹೋಗಲಿಲ್ಲ',
  dashboardNotLoaded: 'ಮಾಹಿತಿ ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  codeCountsNotLoaded: 'ಬಾಟಲಿ ಕೋಡ್\u200cಗಳ ಎಣಿಕೆ ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  codesNotLoaded: 'ಬಾಟಲಿ ಕೋಡ್\u200cಗಳು ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  codeNotChecked: 'ಕೋಡ್ ಪರಿಶೀಲನೆ ಆಗಲಿಲ್ಲ',
  wrongCode: 'ಈ ಕೋಡ್ ಸರಿಯಿಲ್ಲ',
  notMarkedDamaged: 'ಒಡೆದ ಬಾಟಲಿಗಳೆಂದು ದಾಖಲಾಗಲಿಲ್ಲ',
  noRoom: 'ಕಟ್ಟಿದ ಶುಲ್ಕ ದಾಖಲಾಗಿಲ್ಲ: ಫೋನ್\u200cನಲ್ಲಿ ಜಾಗ ಇಲ್ಲ. ಸ್ವಲ್ಪ ಜಾಗ ಮಾಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
} satisfies SameAs<typeof en>
