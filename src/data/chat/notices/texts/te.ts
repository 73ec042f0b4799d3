/*
 * Gives Telugu wording for pages, rows and unclear messages, with functions where a number or a
 * row's name goes into the text.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  pageNumber: (page) => `పేజీ ${page}`,
  messageIncomplete: 'సందేశం వివరాలు అసంపూర్తిగా ఉన్నాయి. తాజా చేయండి.',
  dateUnclear: 'తేదీ స్పష్టంగా లేదు',
  numberedRow: (number, item) => `వరుస ${number} · ${item}`,
  aRow: 'ఒక వరుస',
  rowNeedsChecking: (row) => `${row}: ఈ వరుసను తనిఖీ చేయాలి`,
  andMore: (count) => `ఇంకా ${count}`,
  row: (row) => `వరుస ${row}`,
} satisfies SameAs<typeof en>
