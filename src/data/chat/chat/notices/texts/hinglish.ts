/*
 * Gives the shared notice words as Hindi in Latin letters, checked against the shape of the
 * English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  pageNumber: (page) => `Panna ${page}`,
  messageIncomplete: 'Message ki jaankari adhoori hai. Refresh karein.',
  dateUnclear: 'Taareekh saaf nahi',
  numberedRow: (number, item) => `Pankti ${number} · ${item}`,
  aRow: 'Ek pankti',
  rowNeedsChecking: (row) => `${row}: is pankti ko jaanchna hai`,
  // Three more read "aur 3", the word first.
  andMore: (count) => `aur ${count}`,
  row: (row) => `Pankti ${row}`,
} satisfies SameAs<typeof en>
