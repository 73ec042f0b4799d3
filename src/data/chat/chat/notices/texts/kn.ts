/*
 * Gives the shared notice words in Kannada, with parameters typed by the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  pageNumber: (page) => `ಪುಟ ${page}`,
  messageIncomplete: 'ಸಂದೇಶದ ವಿವರ ಅಪೂರ್ಣವಾಗಿದೆ. ರಿಫ್ರೆಶ್ ಮಾಡಿ.',
  dateUnclear: 'ದಿನಾಂಕ ಸ್ಪಷ್ಟವಿಲ್ಲ',
  numberedRow: (number, item) => `ಸಾಲು ${number} · ${item}`,
  aRow: 'ಒಂದು ಸಾಲು',
  // `row` is ready text here, whereas `row` below takes a number.
  rowNeedsChecking: (row) => `${row}: ಈ ಸಾಲನ್ನು ಪರಿಶೀಲಿಸಬೇಕು`,
  andMore: (count) => `ಇನ್ನೂ ${count}`,
  row: (row) => `ಸಾಲು ${row}`,
} satisfies SameAs<typeof en>
