/*
 * Holds the Kannada words for asking how an AI job went, from the star rating to the reasons
 * behind it. `satisfies SameAs<typeof en>` checks the object against the shape of the English
 * texts while compiling.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  stockSetupDone: 'AI ಸ್ಟಾಕ್ ದಾಖಲೆ ಮುಗಿಯಿತು!',
  dailySalesDone: 'ಆಯಿತು!',
  purchaseDone: 'ಖರೀದಿ ದಾಖಲೆ ಮುಗಿಯಿತು!',
  howWasIt: 'ಈ ಕೆಲಸ ಹೇಗನಿಸಿತು?',
  stars: (n: number) => plural(n, `${n} ನಕ್ಷತ್ರಗಳು`, '1 ನಕ್ಷತ್ರ'),
  accurate: 'ಸರಿಯಾಗಿದೆ',
  fast: 'ವೇಗವಾಗಿದೆ',
  easyToUse: 'ಬಳಸಲು ಸುಲಭ',
  correctQuantities: 'ಸರಿಯಾದ ಎಣಿಕೆ',
  wrongItems: 'ತಪ್ಪು ಸರಕು',
  missingItems: 'ಕೆಲವು ಸರಕು ಬಿಟ್ಟಿದೆ',
  matchedReceipts: 'ಮಾರಾಟ ಚೀಟಿಗೆ ಹೊಂದಿದೆ',
  needsImprovement: 'ಸುಧಾರಣೆ ಬೇಕು',
  correctPrices: 'ಸರಿಯಾದ ಬೆಲೆ',
  tellUsMore: 'ಇನ್ನೇನಾದರೂ ಹೇಳಿ (ಬೇಕಿದ್ದರೆ)...',
  submit: 'ಅಭಿಪ್ರಾಯ ನೀಡಿ',
  skip: 'ಈಗ ಬೇಡ',
} satisfies SameAs<typeof en>
