/*
 * Gives the Kannada words for the start of a purchase entry, checked by `satisfies` against the
 * shape of the English ones.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'ಖರೀದಿ ದಾಖಲಿಸಿ',
  byHand: 'ನೀವೇ ಬರೆಯಿರಿ',
  fromPhotos: 'ಫೋಟೋದಿಂದ',
  stockHere: 'ಈ ಅಂಗಡಿಯಲ್ಲಿ ಈಗ ಇರುವ ಸ್ಟಾಕ್. ಬಂದದ್ದನ್ನು ದಾಖಲಿಸಲು ಒತ್ತಿ.',
  purchaseDate: (date) => `ಖರೀದಿ ದಿನಾಂಕ: ${date}`,
  purchaseCount: (n) => plural(n, `${n} ಖರೀದಿಗಳು`, '1 ಖರೀದಿ'),
  photosRequired: 'ಮೊದಲು ಫೋಟೋ ಬೇಕು',
  beerNeedsPhotos: (n) =>
    `ಫೋಟೋ ಇಲ್ಲದ ಬಿಯರ್ ಸರಕುಗಳು: ${n}. ಬಿಲ್ ಓದಿಸುವ ಮೊದಲು ಇವುಗಳ ಫೋಟೋ ಸೇರಿಸಿ, ಆಗ ಬಿಲ್\u200cನ ಪ್ರತಿ ಸಾಲಿಗೆ ಸರಿಯಾದ ಸರಕು ಸಿಗುತ್ತದೆ.`,
  othersNeedPhotos: (n) =>
    `ಫೋಟೋ ಇಲ್ಲದ ಸರಕುಗಳು: ${n}. ಬಿಲ್ ಓದಿಸುವ ಮೊದಲು ಇವುಗಳ ಫೋಟೋ ಸೇರಿಸಿ, ಆಗ ಬಿಲ್\u200cನ ಪ್ರತಿ ಸಾಲಿಗೆ ಸರಿಯಾದ ಸರಕು ಸಿಗುತ್ತದೆ.`,
  goesWithoutPhotos: (byHand) => `«${byHand}» ಆರಿಸಿದರೆ ಇವು ಬೇಕಾಗಿಲ್ಲ.`,
  addPhotos: 'ಫೋಟೋ ಸೇರಿಸಿ',
} satisfies SameAs<typeof en>
