/*
 * Puts the shared notice words into Hindi; `satisfies` holds them to the shape of the English
 * ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  pageNumber: (page) => `पन्ना ${page}`,
  messageIncomplete: 'मैसेज की जानकारी अधूरी है। रिफ़्रेश करें।',
  dateUnclear: 'तारीख़ साफ़ नहीं',
  numberedRow: (number, item) => `पंक्ति ${number} · ${item}`,
  aRow: 'एक पंक्ति',
  rowNeedsChecking: (row) => `${row}: इस पंक्ति को जाँचना है`,
  // Three more read "और 3", without a plus sign.
  andMore: (count) => `और ${count}`,
  row: (row) => `पंक्ति ${row}`,
} satisfies SameAs<typeof en>
