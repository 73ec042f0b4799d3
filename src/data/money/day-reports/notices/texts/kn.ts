/*
 * Kannada wording of the day-report notices, checked against the English keys.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  dayReport: 'ದಿನದ ಲೆಕ್ಕ',
  // The suffix makes an ordinal: 3 reads as the 3rd time.
  sentVersion: (version) => `ಕಳುಹಿಸಲಾಗಿದೆ · ${version}ನೇ ಬಾರಿ`,
  replacedByVersion: (version) => `ಹೊಸ ಲೆಕ್ಕ ಕಳುಹಿಸಲಾಗಿದೆ · ${version}ನೇ ಬಾರಿ`,
  reviewed: 'ದಿನದ ಲೆಕ್ಕ ನೋಡಲಾಗಿದೆ',
  seenByManager: 'ಮ್ಯಾನೇಜರ್ ನೋಡಿದ್ದಾರೆ',
  managerAsked: 'ಮ್ಯಾನೇಜರ್ ಪ್ರಶ್ನೆ ಕೇಳಿದ್ದಾರೆ',
} satisfies SameAs<typeof en>
