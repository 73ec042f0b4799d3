/**
 * English wording for the cash ledger, and the pattern for the other languages: they are checked
 * against `typeof en`, so a key renamed here must be renamed there too. Texts with a value in them
 * are functions, so that a language can put the value where its grammar wants it.
 */
export default {
  // What the user holds
  inAllShops: 'In all shops together',
  belowZero: 'Below zero: an expense counts at once, the cash of a sale only when its day is closed.',
  notConfirmed: 'Not confirmed yet',
  someDidNotLoad: 'Some figures could not be loaded',
  ledgerDidNotLoad: 'Could not load what moved your cash',

  // What the team holds
  teamCash: 'Cash with the team',
  somebody: 'Team member',
  staffNotConfirmed: 'Not confirmed by staff',
  notInTotal: 'Below zero, not in the total above',

  // What moved the user's cash
  recentCash: 'What moved your cash',
  noEntries: 'Nothing has moved your cash yet',
  saleOf: (day: string) => `Sale of ${day}`,
  sale: 'Sale',
  cashFromSale: 'Cash came in from sales',
  // For a deposit that names its counterparty; without a name the title comes from the cash texts.
  depositedIn: (account: string) => `Deposited: ${account}`,
  takenToBank: 'You took it to the bank',
  leftYourHands: 'Left your hands',
  receivedFrom: (name: string) => `Received from ${name}`,
  balanceCorrected: 'Your balance was corrected',
  correctCash: 'Correct the cash',
  wrongAmount: 'Is an amount wrong? The owner or an admin can correct your cash.',
  otherEntry: 'Other entry',

  // Cash that is on its way
  handedBy: (name: string) => `${name} hands over cash`,
  awaitsAcceptance: 'Not accepted yet',
  accept: 'Accept',
  accepted: (amount: string) => `${amount} accepted. It is with you now.`,
  notAccepted: 'Could not accept it. Try again in a little while.',
}
