/*
 * Holds the English wording for setting up stock, as fixed strings and as functions that put in
 * numbers or names. Its type is the pattern for the other languages, so a key added or renamed
 * here has to follow in each of them.
 */
import { plural } from '#l10n/texts.ts'

export default {
  // The wording for several photos comes before the one for a single photo.
  notAdded: (n: number, most: number) =>
    plural(n, `${n} photos not added — at most ${most}`, `1 photo not added — at most ${most}`),
  bothSetsNeeded: 'Add both: the beer pages and the other pages.',
  // `pages` is ready-made text, so a list such as "2, 3" fits as well as one number.
  pagesNotSent: (set: string, pages: string) => `${set}, pages ${pages}: not sent. Check the internet and try again.`,
  stop: 'Stop',
  changesAreKept: 'What you have changed stays on this phone for a day.',
  changes: (n: number) => `Changes: ${n}`,
  rowsTaken: (sent: number, taken: number) => `Rows sent: ${sent} · taken: ${taken}`,
  rowsNotRead: 'These rows could not be read:',
  moreRows: (n: number) => `+ ${n} more`,
  pageNumber: (n: number) => `Page ${n}`,
  match: 'Match',
  goodsOnShelf: 'Goods that stand on the shelf, but not on the register.',
  otherGoods: 'Other goods',
  remark: 'Remark',
  remarkHint: 'What should be known about this stock?',
  rowsToSave: (saved: number) => `Rows to save: ${saved}`,
  rowsLeftOut: (n: number) => `left out: ${n}`,
  waitsForApproval: 'Sent. A manager has to approve it.',
  draftIsGone: 'This work can’t be opened any more. Read the photos again.',
}
