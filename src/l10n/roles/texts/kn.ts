/*
 * Names the roles in Kannada; `staff` is also what `roleLabel` falls back to for an unknown role.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  staff: 'ಸಿಬ್ಬಂದಿ',
  salesman: 'ಮಾರಾಟಗಾರ',
  executive: 'ಎಕ್ಸಿಕ್ಯೂಟಿವ್',
  assistantManager: 'ಅಸಿಸ್ಟೆಂಟ್ ಮ್ಯಾನೇಜರ್',
  manager: 'ಮ್ಯಾನೇಜರ್',
  owner: 'ಮಾಲೀಕ',
  admin: 'ಅಡ್ಮಿನ್',
} satisfies SameAs<typeof en>
