/*
 * The English wording for closing a day and for looking at it afterwards. Its type is the model
 * for the other languages, so a key added or renamed here has to change there too.
 */
import { plural } from '#l10n/texts.ts'

export default {
  closed: 'Closed',
  open: 'Open',
  totalSale: 'Total sale',
  tryAgain: 'Try again',
  auditTrail: 'Audit trail',
  noSaleEntry: 'No sale entry',
  notClosed: 'The day was not closed',
  noClosingRecord: 'the server has no record of closing it',
  closedBy: (name: string) => `Closed by ${name}`,
  dayClosed: (date: string) => `Day closed: ${date}`,
  entriesAdded: (entries: number) => plural(entries, `${entries} sale entries added`, '1 sale entry added'),
  // 1 gives "Backdated 1 day", 2 gives "Backdated 2 days". dayAudit asks for this from one day on,
  // so 0 doesn't come up.
  backdated: (days: number) => `Backdated ${plural(days, `${days} days`, '1 day')}`,
  // Repeats the wording above, so the two have to be changed together.
  backdatedExplained: (days: number) => `Backdated ${plural(days, `${days} days`, '1 day')} · reason logged`,
  askClose: (date: string) => `Close ${date}?`,
  closeExplained: 'After closing, this day can only be read. To change it, you will have to write a reason.',
  salesOf: (entries: number) => `Sales · ${plural(entries, `${entries} entries`, '1 entry')}`,
  purchases: 'Purchases',
  variance: 'Variance',
  // The sheet shows this only for a count above zero.
  freePurchases: (purchases: number) =>
    `${plural(purchases, `${purchases} purchases are`, '1 purchase is')} recorded at ₹0. If you close the day without mending this, both stock and cash will be off.`,
  closeIt: 'Yes, close it',
  mendPurchases: 'Mend the purchases first',
  serverRefused: 'The server did not close the day',
}
