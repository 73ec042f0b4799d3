/**
 * English wording for a shop's first steps; the type of this table is what the other languages
 * must match.
 */
export default {
  gettingStarted: 'Getting started',
  firstSale: 'First sale',
  firstSaleExplained: 'Ticks when the first sale sheet is approved',
  withParkhi: 'Our team is checking',
  addBankAccount: 'Add a bank account',
  addYourTeam: 'Add your team',
  doneOf: (done: number, total: number) => `${done} of ${total} done`,
  setUpOpeningStock: 'Set up opening stock',
}
