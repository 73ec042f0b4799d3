/*
 * Kannada labels of the switch for new goods, held to the English keys.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  newWillBeAdded: 'ಹೊಸ ಸರಕಾಗಿ ಸೇರುತ್ತದೆ',
  newLeftOut: 'ಹೊಸ ಸರಕು, ಈಗ ಸೇರುವುದಿಲ್ಲ. ಸೇರಿಸಲು ಆನ್ ಮಾಡಿ',
} satisfies SameAs<typeof en>
