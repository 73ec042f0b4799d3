/*
 * Kannada wording under the keys of en.ts, checked against their type, so that code asking for a
 * text needn't know the language.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  inAllShops: 'ಎಲ್ಲಾ ಅಂಗಡಿಗಳದ್ದು ಸೇರಿ',
  notConfirmed: 'ಇನ್ನೂ ಖಚಿತವಾಗಿಲ್ಲ',
  someDidNotLoad: 'ಕೆಲವು ಮೊತ್ತಗಳು ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  ledgerDidNotLoad: 'ನಿಮ್ಮ ನಗದಿನ ವಹಿವಾಟು ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  teamCash: 'ತಂಡದ ಬಳಿ ಇರುವ ನಗದು',
  somebody: 'ತಂಡದ ಸದಸ್ಯರು',
  staffNotConfirmed: 'ಸಿಬ್ಬಂದಿ ಖಚಿತಪಡಿಸಿಲ್ಲ',
  notInTotal: 'ಸೊನ್ನೆಗಿಂತ ಕಡಿಮೆ, ಮೇಲಿನ ಮೊತ್ತದಲ್ಲಿ ಸೇರಿಲ್ಲ',
  recentCash: 'ನಿಮ್ಮ ನಗದಿನ ವಹಿವಾಟು',
  noEntries: 'ನಿಮ್ಮ ನಗದಿನ ವಹಿವಾಟು ಇನ್ನೂ ಇಲ್ಲ',
  saleOf: (day) => `${day} ದಿನದ ಮಾರಾಟ`,
  sale: 'ಮಾರಾಟ',
  cashFromSale: 'ಮಾರಾಟದಿಂದ ನಗದು ಬಂದಿದೆ',
  depositedIn: (account) => `ಬ್ಯಾಂಕ್ ಜಮೆ: ${account}`,
  takenToBank: 'ನೀವು ಬ್ಯಾಂಕಿಗೆ ಕಟ್ಟಿದ್ದು',
  leftYourHands: 'ನೀವು ಕೊಟ್ಟಿದ್ದೀರಿ',
  // ಅವರಿಂದ is a polite "from" that stands as a word of its own, so the name can be put in
  // unchanged, without a case ending.
  receivedFrom: (name) => `${name} ಅವರಿಂದ ಬಂದಿದೆ`,
  balanceCorrected: 'ನಿಮ್ಮ ಬ್ಯಾಲೆನ್ಸ್ ಸರಿಪಡಿಸಲಾಗಿದೆ',
  otherEntry: 'ಬೇರೆ ವಹಿವಾಟು',
  // The verb has the respectful plural form, which suits a man and a woman alike.
  handedBy: (name) => `${name} ನಗದು ಒಪ್ಪಿಸುತ್ತಿದ್ದಾರೆ`,
  awaitsAcceptance: 'ತಲುಪಿದ್ದು ಖಚಿತವಾಗಿಲ್ಲ',
  accept: 'ನಗದು ಬಂದಿದೆ',
  accepted: (amount) => `${amount} ಬಂದಿದೆ. ಈ ನಗದು ಈಗ ನಿಮ್ಮ ಬಳಿ ಇದೆ.`,
  notAccepted: 'ನಗದು ಬಂದದ್ದು ದಾಖಲಾಗಲಿಲ್ಲ. ಸ್ವಲ್ಪ ಹೊತ್ತಿನ ನಂತರ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
} satisfies SameAs<typeof en>
