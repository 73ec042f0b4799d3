/*
 * Holds the Kannada words for a shop's sale sheets and its opening stock cards.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  sheetNotFound: 'ಈ ಮಾರಾಟ ಚೀಟಿ ಈಗ ಇಲ್ಲ, ಅಥವಾ ಬೇರೆ ಅಂಗಡಿಯದ್ದು.',
  sheetNeedsNetwork: 'ಈ ಮಾರಾಟ ಚೀಟಿ ಇನ್ನೂ ಫೋನ್\u200cನಲ್ಲಿ ಇಲ್ಲ. ಇಂಟರ್ನೆಟ್\u200cಗೆ ಸಂಪರ್ಕಿಸಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  sheetsDidNotLoad: 'ಮಾರಾಟ ಚೀಟಿಗಳು ಲೋಡ್ ಆಗಲಿಲ್ಲ.',
  openApproval: 'ಒಪ್ಪಿಗೆ ಪುಟ ತೆರೆಯಿರಿ',
  openingStockHeading: 'BREVANTO · ಆರಂಭಿಕ ಸ್ಟಾಕ್',
  firstStep: 'ಮೊದಲ ಕೆಲಸ',
  whatKindOfShop: 'ಆರಂಭಿಕ ಸ್ಟಾಕ್ ದಾಖಲಿಸೋಣ. ಅಂಗಡಿ ಎಂಥದ್ದು?',
  alreadyRunning: 'ಈಗಾಗಲೇ ನಡೆಯುತ್ತಿದೆ',
  startingFresh: 'ಹೊಸದಾಗಿ ಶುರು',
  sendTodaysRegister: 'ಇಂದಿನ ರಿಜಿಸ್ಟರ್ ಪುಟಗಳನ್ನು ಕಳುಹಿಸಿ. Brevanto ತಂಡ ಪರಿಶೀಲಿಸಿ ಸ್ಟಾಕ್ ದಾಖಲಿಸುತ್ತದೆ.',
  sendFirstBill: 'ಮೊದಲ ಬಿಲ್ ಮತ್ತು ಗೇಟ್ ಪಾಸ್ ಕಳುಹಿಸಿ. ನೀವು ಪರಿಶೀಲಿಸಿ ಸ್ಟಾಕ್\u200cಗೆ ಸೇರಿಸುತ್ತೀರಿ.',
  willShowHere: 'ಸ್ಟಾಕ್ ದಾಖಲಾದ ಕೂಡಲೇ ಇಲ್ಲಿ ಕಾಣುತ್ತದೆ.',
  underReview: 'ಪರಿಶೀಲನೆಯಲ್ಲಿದೆ',
  parkhiIsChecking: 'ನಮ್ಮ ತಂಡ ಪರಿಶೀಲಿಸುತ್ತಿದೆ',
  firstStepDone: 'ಮೊದಲ ಕೆಲಸ ಆಯಿತು',
  sheetsFromTonight: 'ಇಂದು ರಾತ್ರಿಯಿಂದ ಮಾರಾಟ ಚೀಟಿ ಕಳುಹಿಸಬಹುದು',
} satisfies SameAs<typeof en>
