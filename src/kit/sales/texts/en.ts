/*
 * Holds the English words for sale sheets and day totals, and gives the other languages their
 * shape: each checks itself against the type of this object.
 */
import { plural } from '#l10n/texts.ts'

export default {
  dayTotal: 'Total of the day',
  category: (name: string, amount: string, bottles: number) => `${name} ${amount} (${bottles})`,
  beerGoods: 'Beer',
  englishGoods: 'IMFL',
  countryGoods: 'Country liquor',
  otherGoods: 'Others',
  saleSheets: (count: number) => plural(count, `${count} sale sheets`, '1 sale sheet', '0 sale sheets'),
  // The last form has no number, unlike the one in `saleSheets`: with '500' it gives "Sale sheets
  // awaiting approval · 500".
  awaitingApproval: (count: number, amount: string) =>
    `${plural(count, `${count} sale sheets`, '1 sale sheet', 'Sale sheets')} awaiting approval · ${amount}`,
  total: 'Total',
  upi: 'UPI',
  paymentUnsaid: 'Nobody has said how it was paid',
  sale: 'Sale',
  cardSale: (amount: string) => `Card ${amount}`,
  creditSale: (amount: string) => `Sold on credit ${amount}`,
  approvedSheet: 'Approved',
  pendingSheet: 'Awaiting approval',
  rejectedSheet: 'Rejected',
  draftSheet: 'Draft',
  sheets: 'Sheets',
  saleSheet: 'Sale sheet',
  bottles: 'Bottles',
}
