/*
 * Holds the English wording for the supplier screens: the list, adding a supplier, his page, and
 * recording a payment. Plain texts are strings; those with a figure in them are functions that put
 * it in place. The payment texts differ by what is known: nothing was recorded, it may have been
 * recorded, or new payments are paused. Whoever rewords one must keep that difference, since it
 * tells the reader whether to send again, and a wrong hint could lead to paying twice.
 */
import { plural } from '#l10n/texts.ts'

/**
 * Amounts arrive as finished text, with any currency sign and separators already in them; nothing
 * here formats them. `plural` gets the wording for many first and the one for a single supplier
 * second.
 */
export default {
  // Suppliers
  supplierCount: (n: number) => plural(n, `${n} suppliers`, '1 supplier'),
  noSupplierYet: 'No supplier yet. Add the godown your stock comes from (FL-2 etc.).',
  suppliersDidNotLoad: 'Suppliers did not load. Pull down to try again.',
  dueToAll: 'Due to all suppliers',
  // Begins with a small "and" because it carries on from another text, so it can't stand alone.
  toInactive: (amount: string) => `and ${amount} to inactive suppliers`,
  due: 'Due',
  settled: 'Settled',
  // The value closes the sentence: "₹500" gives "Bought so far ₹500".
  boughtSoFar: (value: string) => `Bought so far ${value}`,

  // Adding a supplier
  addSupplier: 'Add supplier',
  newSupplier: 'New supplier',
  cannotAdd: "Your account can't add suppliers — ask the owner",
  supplierNotAdded: 'Supplier not added. Try again in a little while.',
  supplierIsThere:
    'A supplier of this name is in your list already, with other details: change them there. If this is another firm, enter its own phone number.',
  firmName: 'Firm or godown name',
  phoneOptional: 'Phone number (optional)',
  phoneRule: 'Enter a 10-digit phone number (landline with STD code), or leave it empty',
  cityOptional: 'City (optional)',
  gstOptional: 'GST / TIN (optional)',

  // A supplier's page
  details: 'Details',
  address: 'Address',
  phone: 'Phone',
  contactPerson: 'Contact person',
  gst: 'GST / tax no.',
  creditLimit: 'Credit limit',
  totalPurchases: 'Total purchases',
  amountDue: 'Amount due',
  purchasesAndPayments: 'Purchases and payments',
  nothingYet: 'No purchases or payments yet.',
  purchase: 'Purchase',
  payment: 'Payment',
  seeHistory: 'See supplier history',
  historyDidNotLoad: 'Could not load transaction history. Pull down to retry.',
  historyNotAllowed: 'Your role cannot view supplier transaction history. Ask your manager for help.',

  // Recording a payment
  recordPayment: 'Record payment',
  cannotPay: "Your account can't record payments — ask the owner",
  record: 'Record',
  entry: 'Entry',
  cheque: 'Cheque',
  bankTransfer: 'Bank transfer',
  referenceNo: 'Reference no.',
  bankReferenceNo: 'Bank reference no.',
  // Here the amount comes first, so "₹500" gives "₹500 payment recorded".
  paymentRecorded: (amount: string) => `${amount} payment recorded`,
  notRecorded: 'Could not record. Try again.',

  // A payment whose answer is missing
  waitingForConfirmation: (amount: string) =>
    `A payment of ${amount} is waiting for confirmation. Open «Record payment» to send it again.`,
  // Says "may", as a missing answer proves neither success nor failure. The promise at the end
  // rests on sending the stored attempt again under its first id; a payment typed anew would have
  // another id and could be a second one.
  mayBeRecorded: (amount: string) =>
    `A payment of ${amount} to this supplier may already be recorded — the answer did not arrive. Send it again: it will not be recorded twice.`,
  sendSamePayment: 'Send the same payment again',
  notConfirmed:
    'We could not confirm this payment. It is kept on this device — send it again; it will not be recorded twice.',
  alreadyRecorded: 'This payment was already recorded.',
  // Tells first that the payment is recorded, so that nobody pays again. What failed is just
  // clearing the copy on the device, which is why it may turn up once more after reopening.
  recordedCopyKept: (amount: string) =>
    `${amount} payment recorded. This device could not clear its saved copy; it will be checked again when you reopen.`,
  changedOnDevice: 'This payment changed on this device. Check it again before sending.',
  notSavedSoNotSent: 'Could not save this payment on this device, so it was not sent. Try again.',
  draftNotSaved: 'Draft could not be saved on this device.',
  notAccepted: 'The server did not accept this payment. Nothing was recorded. Check the details and try again.',
  supplierGone: 'This supplier is no longer available. Nothing was recorded.',

  // New payments are held back
  answeredWithoutConfirming:
    'The server answered without confirming this attempt. Do not send it again. New payments to this supplier are paused on this device — check the supplier history and ask your administrator.',
  recordedThenRemoved:
    'This payment was recorded earlier and later removed. New payments to this supplier are paused on this device — check the supplier history and ask your administrator.',
  numberUsedForOther:
    'This attempt cannot be sent: its number was already used for different details. New payments to this supplier are paused on this device — check the supplier history and ask your administrator.',
  savedPaymentUnreadable:
    'A saved payment for this supplier on this device cannot be read. To avoid paying twice, new payments to this supplier are blocked here. Check the supplier history and ask your administrator.',
  browserCannotLock:
    'This browser cannot lock supplier payments across tabs, so nothing was saved or sent. Use an up-to-date browser on the secure app address.',
  signInChanged: 'Your sign-in changed or is missing. This payment was not sent from here.',
}
