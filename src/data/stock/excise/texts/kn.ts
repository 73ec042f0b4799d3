/*
 * Kannada texts for a licence's standing and type; a key that differs from the English ones fails
 * the type check.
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
} satisfies SameAs<typeof en>
