import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  closed: 'ಮುಗಿಸಲಾಗಿದೆ',
  open: 'ಇನ್ನೂ ಮುಗಿಸಿಲ್ಲ',
  totalSale: 'ಒಟ್ಟು ಮಾರಾಟ',
  tryAgain: 'ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  auditTrail: 'ಯಾರು ಏನು ಮಾಡಿದರು',
  noSaleEntry: 'ಮಾರಾಟ ಬರೆದಿಲ್ಲ',
  notClosed: 'ದಿನ ಮುಗಿಸಿಲ್ಲ',
  noClosingRecord: 'ದಿನ ಮುಗಿಸಿದ ದಾಖಲೆ ಸರ್ವರ್\u200cನಲ್ಲಿ ಇಲ್ಲ',
  closedBy: (name) => `ದಿನ ಮುಗಿಸಿದವರು: ${name}`,
  dayClosed: (date) => `ದಿನ ಮುಗಿಸಲಾಗಿದೆ: ${date}`,
  // A label with the number after it, which serves for one and for many.
  entriesAdded: (entries) => `ಬರೆದ ಮಾರಾಟಗಳು: ${entries}`,
  backdated: (days) => `${days} ದಿನದ ನಂತರ ಬರೆದದ್ದು`,
  backdatedExplained: (days) => `${days} ದಿನದ ನಂತರ ಬರೆದದ್ದು · ಕಾರಣ ಬರೆದಿದೆ`,
  askClose: (date) => `${date} ದಿನ ಮುಗಿಸಬೇಕೆ?`,
  closeExplained: 'ಮುಗಿಸಿದ ಮೇಲೆ ಈ ದಿನವನ್ನು ನೋಡಬಹುದು ಅಷ್ಟೇ. ಬದಲಿಸಲು ಕಾರಣ ಬರೆಯಬೇಕಾಗುತ್ತದೆ.',
  // Here one entry has a form of its own, with the 1 written into the text.
  salesOf: (entries) => plural(entries, `ಬರೆದ ಮಾರಾಟಗಳು: ${entries}`, 'ಬರೆದ ಮಾರಾಟ: 1'),
  purchases: 'ಖರೀದಿ',
  variance: 'ವ್ಯತ್ಯಾಸ',
  freePurchases: (purchases) =>
    `₹0 ಎಂದು ಬರೆದ ಖರೀದಿಗಳು: ${purchases}. ಇದನ್ನು ಸರಿಪಡಿಸದೆ ದಿನ ಮುಗಿಸಿದರೆ ಸ್ಟಾಕ್ ಮತ್ತು ನಗದು ಎರಡರಲ್ಲೂ ವ್ಯತ್ಯಾಸ ಉಳಿಯುತ್ತದೆ.`,
  closeIt: 'ಹೌದು, ಮುಗಿಸಿ',
  mendPurchases: 'ಮೊದಲು ಖರೀದಿ ಸರಿಪಡಿಸಿ',
  serverRefused: 'ಸರ್ವರ್ ದಿನ ಮುಗಿಸಲಿಲ್ಲ',
} satisfies SameAs<typeof en>
