/**
 * Holds the English words that notices of several subjects share; the other languages take their
 * keys and parameter types from here.
 */
export default {
  pageNumber: (page: string) => `Page ${page}`,
  messageIncomplete: 'Message details are incomplete. Please refresh.',
  dateUnclear: 'Date unclear',
  numberedRow: (number: string, item: string) => `Row ${number} · ${item}`,
  aRow: 'A row',
  rowNeedsChecking: (row: string) => `${row}: this row needs checking`,
  andMore: (count: number) => `+${count} more`,
  row: (row: number) => `Row ${row}`,
}
