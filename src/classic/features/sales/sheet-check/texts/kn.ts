/*
 * Kannada words for the rows of a sale sheet under check, held by `satisfies` to the keys of the
 * English set.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  count: 'ಎಣಿಕೆ',
  correctAsItIs: 'ಇರುವುದು ಸರಿ',
  valueIsCorrect: (value) => `${value} ಸರಿ`,
  makeItValue: (value) => `${value} ಮಾಡಿ`,
  // Stock comes first and sold second; both are strings, so a swap would still compile.
  stockAndSold: (stock, sold) => `ಸ್ಟಾಕ್ ${stock} · ಮಾರಾಟ ${sold}`,
  approve: 'ಒಪ್ಪಿಗೆ ಕೊಡಿ',
  sendBack: 'ಹಿಂದಕ್ಕೆ ಕಳುಹಿಸಿ',
  yellowRowsFirst: (rows) => plural(rows, `ಮೊದಲು ${rows} ಹಳದಿ ಸಾಲುಗಳನ್ನು ನೋಡಿ`, 'ಮೊದಲು 1 ಹಳದಿ ಸಾಲು ನೋಡಿ'),
  alreadyApproved: 'ಈಗಾಗಲೇ ಒಪ್ಪಿಗೆಯಾಗಿದೆ; ಇನ್ನು ಮಾಲೀಕರು ಮಾತ್ರ ತಿದ್ದಬಹುದು',
} satisfies SameAs<typeof en>
