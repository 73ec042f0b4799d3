/**
 * English wording for writing, sending, reading and reviewing a day's report, and for comparing it
 * with the sale sheets. Its type goes into textArea in index.ts, so a renamed key or a changed
 * parameter reaches the code that reads dayReportTexts. The answers of the server keep doubt and
 * refusal apart: notConfirmed asks for the same report again and promises that it won't be
 * recorded twice, while newerVersionSent sends the reader back to check first. Limits such as
 * twenty expenses or two decimals are written out here, so they don't follow a change of the
 * checks themselves.
 */
export default {
  // Writing and sending
  myDayReport: "My day's report",
  write: "Write day's report",
  send: "Send day's report",
  notSentYet: 'Not sent yet for this day',
  alreadySent: 'Already sent for this day',
  changeAndSend: 'Change and send new version',
  // Takes the version that was already sent, not the one about to go out. With version 2 on the
  // server it says "You have already sent version 2", and the report being written becomes version
  // 3. A caller that passed 3 would name a version that doesn't exist yet. The notices'
  // replacedByVersion counts the other way: its number is that of the newer report.
  replacesVersion: (version: number) => `You have already sent version ${version}. This report takes its place.`,
  sendNewVersion: 'Send new version',
  afterSending:
    'After you send, the server compares your report with the photo sheets and shows the result in the shop group.',
  onlyCashFlows:
    "Only today's reported cash flows. Not your cash balance: opening cash is not included, so it is not compared with your count.",
  onlyWritten: 'Only written in this report — it does not hand over or transfer any cash.',

  // Collections
  received: 'Received in this report (cash + digital)',
  inThisReport: 'In this report',
  digitalPayments: 'Digital payments',
  digitalTotal: 'Digital total',
  netCash: 'Net cash in this report',
  rowsAreSeparate:
    'Each row is separate: enter Paytm only under Paytm, not again in UPI. The total adds all rows once.',
  googlePay: 'Google Pay',
  phonePe: 'PhonePe',
  otherUpi: 'Other UPI',
  moreApps: 'More apps and card',
  otherPayment: 'Other',

  // Expenses
  expenses: 'Expenses',
  cashExpenses: 'Cash expenses',
  digitalExpenses: 'Expenses paid digitally',
  addExpense: 'Add expense',
  removeExpense: 'Remove expense',
  paidWith: 'Paid with',
  whatFor: 'What for',
  expensesWritten: 'Expenses written in report (not posted)',
  amount: 'Amount',
  note: 'Note',
  adjustment: 'Adjustment',

  // Count of notes
  countOptional: 'Optional. Count notes to attach your own count for this day.',
  // The amount comes in as finished text and is inserted as it stands, so the caller has to
  // convert and format it first. For 1250.50 rupees, the paise passed as "125050" would show a
  // hundred times too much. An empty text would leave the sentence open after its colon; when no
  // count is attached, countOptional is the wording that fits.
  countAttached: (amount: string) => `Your count is attached: ${amount}`,
  removeCount: 'Remove count from report',
  cashHandedOver: 'Cash handed over (as you report)',

  // Checks of the form
  fixMarkedFields: 'Fix the marked fields.',
  amountAboveZero: 'Enter an amount above 0',
  amountOrZero: 'Enter an amount (0 if none)',
  validAmount: 'Enter a valid amount, like 1250 or 1250.50',
  twoDecimals: 'Enter a valid amount with up to 2 decimal places',
  writeWhatFor: 'Write what it was for',
  noteTooLong: 'Note is too long',
  atMostTwentyExpenses: 'At most 20 expenses',
  dateTooOld: 'This date is too old for a report',
  dateInFuture: "Date can't be in the future",

  // Answers of the server
  recorded: "Day's report recorded in the shop group. Nothing was posted to accounts.",
  signedInAgain: 'You signed in again. Open the form once more.',
  newerVersionSent: 'A newer version was sent meanwhile. Go back, check it, and send again.',
  entryAlreadyUsed: 'This entry was already used with different values. Reopen the form.',
  notYourShop: "You can't send a report for this shop.",
  valuesRejected: 'The server rejected some values. Check and send again.',
  reportTooLarge: 'The report is too large. Shorten notes or amounts.',
  notAcceptedYet: "The server doesn't accept day's reports yet. Nothing was saved.",
  notOnServerYet: "Day's reports aren't available on the server yet",
  notConfirmed: "Not confirmed yet. Send the same again: it won't be recorded twice.",
  mayNotSee: "You can't see the day's reports of this shop.",
  groupDidNotLoad: "Couldn't load this shop's group. Check your network and try again.",
  groupNotFound: "This shop's group wasn't found, so the report can't be sent.",

  // Reading the reports of others
  staffReports: "Staff day's reports",
  chooseShop: "Choose a shop to see day's reports.",
  noReports: "No day's reports for this date.",
  needsYourReview: 'Needs your review',
  waitingForManager: 'Waiting for manager to see',
  markSeen: 'Mark seen',
  viewOnly: 'View only — only a manager can mark reports as seen.',
  view: 'View',
  whatToCheck: 'What should be checked?',
  reviewRecorded: 'Review recorded. Nothing was approved or posted.',
  confirmReceived: 'Confirm received',

  // Comparison with the sale sheets
  noSheetYet: 'No sale sheet for this day yet.',
  creditOnSheets: 'Credit on sheets (not received)',
  receivedOnSheets: 'Received on sheets (sales − credit)',
  checkPending: 'Sheet check pending',
  pendingNoPhoto: 'Pending: sheet has no photo',
  pendingApproval: 'Pending: sheet awaits approval',
  pendingNoSheet: 'Pending: no sale sheet yet',
  pendingUnreadable: "Pending: sheet figures can't be read",
  collectionsDiffer: "Collections don't match photo sheet",
  totalMatches: 'Collections total matches; cash/digital split not on sheet',
  collectionsMatch: 'Collections match photo sheet (total and split)',
  differenceDigital: 'Difference vs sheet (digital)',
  differenceCash: 'Difference vs sheet (cash)',
  differenceTotal: 'Difference vs sheet (total)',

  // Expenses and cash beside the report
  postedInFinance: 'Expenses posted in Finance',
  postedForDay: 'Expenses posted for this day',
  nonePosted: 'No posted expenses for this day.',
  handoverAwaiting: 'Handover awaiting acceptance (now)',
  cashAtShop: 'Cash in hand at this shop',
  myCash: 'My cash (system)',
  systemBalance: 'System balance as of now (all days), not this report.',
}
