/*
 * Gives the Kannada wording of the notices, as strings and as small functions that build a
 * sentence around their arguments. Nothing here picks a language or formats a value; the object
 * only supplies words, and the compiler holds it against the type of the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  readingSaleSheet: 'ಮಾರಾಟ ಚೀಟಿ ಓದಲಾಗುತ್ತಿದೆ…',
  saleSheetApproved: (amount) => `ಮಾರಾಟ ಚೀಟಿಗೆ ಒಪ್ಪಿಗೆ ಸಿಕ್ಕಿದೆ · ${amount}`,
  pageNumber: (page) => `ಪುಟ ${page}`,
  rowsWithinSentence: (from, to) => `ಸಾಲುಗಳು ${from}–${to}`,
  cashMismatch: 'ನಗದು ಮತ್ತು UPI ಮೊತ್ತ ಆ ದಿನದ ಮಾರಾಟಕ್ಕೆ ಹೊಂದುತ್ತಿಲ್ಲ.',
  cashHoldersUnclear: 'ನಗದು ಯಾರ ಬಳಿ ಇದೆ ಎಂದು ಸ್ಪಷ್ಟವಿಲ್ಲ.',
  rowsNotRecorded: 'ಈ ಪುಟದ ಕೆಲವು ಸಾಲುಗಳು ದಾಖಲಾಗಲಿಲ್ಲ.',
  dateUnread: (found) => `ಪುಟದ ದಿನಾಂಕ ಓದಲಾಗಲಿಲ್ಲ: «${found}»`,
  dayClosed: (date) => `${date} ದಿನ ಈಗಾಗಲೇ ಮುಕ್ತಾಯವಾಗಿದೆ`,
  dayRecorded: (date) => `${date} ಮಾರಾಟ ಈಗಾಗಲೇ ದಾಖಲಾಗಿದೆ`,
  otherShop: (found, group) => `ಪುಟದಲ್ಲಿ ಅಂಗಡಿ «${found}» ಎಂದಿದೆ, ಆದರೆ ಇದು «${group}» ಗುಂಪು`,
  readAsOtherKind: (option) => `ಈ ಪುಟವನ್ನು ಬೇರೆ ವರ್ಗವಾಗಿ ಓದಲಾಗಿದೆ — «${option}» ಆಯ್ಕೆಮಾಡಿ ಇದೇ ಪುಟವನ್ನು ಮತ್ತೆ ಕಳುಹಿಸಿ`,
  // The row opens the line and the fields close it, so both arrive as finished text, several
  // fields already joined into one.
  fieldsUnread: (row, fields) => `${row}: ಸ್ಪಷ್ಟವಾಗಿ ಓದಲಾಗಲಿಲ್ಲ — ${fields}`,
  rateNotListed: (row) => `${row}: ಈ ಸರಕಿನ ದರ ನಮ್ಮ ಪಟ್ಟಿಯಲ್ಲಿ ಇಲ್ಲ`,
  notRecordedMistakes: 'ಮಾರಾಟ ಚೀಟಿ ದಾಖಲಾಗಲಿಲ್ಲ — ಇದರಲ್ಲಿ ಈ ತಪ್ಪುಗಳಿವೆ:',
  notBeer: 'ಬಿಯರ್ ಅಲ್ಲದವು',
  receipt: 'ರಿಸೀಟ್',
  total: 'ಟೋಟಲ್',
  sale: 'ಸೇಲ್',
  rate: 'ದರ',
  amount: 'ಮೊತ್ತ',
  closing: 'ಕ್ಲೋಸಿಂಗ್',
} satisfies SameAs<typeof en>
