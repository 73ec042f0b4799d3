/*
 * Gives the shared notice words in Telugu, with the keys that the English ones have.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  pageNumber: (page) => `పేజీ ${page}`,
  messageIncomplete: 'సందేశం వివరాలు పూర్తిగా రాలేదు. రిఫ్రెష్ చేయండి.',
  dateUnclear: 'తేదీ స్పష్టంగా లేదు',
  numberedRow: (number, item) => `వరుస ${number} · ${item}`,
  aRow: 'ఒక వరుస',
  rowNeedsChecking: (row) => `${row}: ఈ వరుసను తనిఖీ చేయాలి`,
  // The count comes after its word: three more read "ఇంకా 3".
  andMore: (count) => `ఇంకా ${count}`,
  row: (row) => `వరుస ${row}`,
} satisfies SameAs<typeof en>
