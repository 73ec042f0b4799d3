/*
 * The Kannada texts for the issues of one product; `satisfies` compares them with the type of the
 * English ones when compiling.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  match: 'ಹೊಂದಾಣಿಕೆ',
  foundIssues: 'AI ಕಂಡ ತಪ್ಪುಗಳು:',
  allCorrect: 'ಎಲ್ಲಾ ಸರಿಯಿದೆ!',
  matchesReceipt: 'ಮಾರಾಟ ಚೀಟಿಗೆ ಹೊಂದಿದೆ',
  youEntered: 'ನೀವು ಬರೆದದ್ದು',
  receiptShows: 'ಮಾರಾಟ ಚೀಟಿಯಲ್ಲಿ',
  critical: 'ತಪ್ಪು',
  warning: 'ಪರಿಶೀಲಿಸಿ',
  matched: 'ಸರಿ',
  unknown: 'ಗೊತ್ತಿಲ್ಲ',
  wrongQuantity: 'ಸಂಖ್ಯೆ ತಪ್ಪು',
  wrongPrice: 'ಬೆಲೆ ತಪ್ಪು',
  notFound: 'ಸಿಗಲಿಲ್ಲ',
  extraItem: 'ಹೆಚ್ಚುವರಿ ಸರಕು',
  // Parameter types come from the English text through `satisfies`, so none are written here. What
  // the user entered comes first, what the receipt shows second.
  quantityDiffers: (entered, read) => `ಸಂಖ್ಯೆ ಹೊಂದುತ್ತಿಲ್ಲ - ನೀವು ${entered} ಬರೆದಿದ್ದೀರಿ, ಆದರೆ ಮಾರಾಟ ಚೀಟಿಯಲ್ಲಿ ${read} ಇದೆ`,
  quantityHint: 'ಮಾರಾಟ ಚೀಟಿ ನೋಡಿ ಸರಿಯಾದ ಸಂಖ್ಯೆ ಬರೆಯಿರಿ',
  priceDiffers: 'ಬೆಲೆ ಹೊಂದುತ್ತಿಲ್ಲ - ಸರಿಯಾದ ದರ ಬರೆದಿದೆಯೇ ನೋಡಿ',
  priceHint: 'ದರಪಟ್ಟಿ ಅಥವಾ ಮಾರಾಟ ಚೀಟಿ ನೋಡಿ ಖಚಿತಪಡಿಸಿ',
  someIssue: 'ಈ ಸರಕಿನಲ್ಲಿ ಏನೋ ತಪ್ಪಿದೆ',
} satisfies SameAs<typeof en>
