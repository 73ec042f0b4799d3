/**
 * Holds the English wording of the night form and, through its type, sets the keys that the other
 * languages must have: a key added or renamed here has to follow there, or their type check fails.
 * The first part labels the form's fields, buttons and questions; the part under the inner comment
 * tells how the entry stands. Several of those messages state that the day is not closed by this
 * form, and the one for an unknown outcome tells people to check before sending again, so a
 * rewording should keep both points.
 */
export default {
  title: 'Night form',
  scope: 'Enter actual counted cash, UPI and expenses for this business day. This does not close the day.',
  slipFirst: 'First send a photo of this night’s cash slip in the chat. It proves the amounts below.',
  cash: 'Cash denominations',
  counted: 'Cash counted; blank denomination counts mean zero.',
  upi: 'UPI entries',
  expenses: 'Expense entries',
  noUpi: 'No UPI received',
  noExpenses: 'No expenses',
  label: 'Description',
  amount: 'Amount',
  add: 'Add entry',
  remove: 'Remove entry',
  submit: 'Submit night form',
  confirm: 'Confirm submission',
  warning:
    'Submit these actual entries for the displayed shop and business day? A new version may replace the previous night form. Further source confirmation is required.',
  edit: 'Edit saved night form',
  check: 'Check saved entry',
  told: 'Counted and reported for this day:',
  takeFigures: 'Use these figures',
  otherExpenses: 'Expenses',

  // How it stands
  loading: 'Loading current server context…',
  ready: 'Ready for actual entries. Nothing submitted.',
  invalid:
    'Check whole note counts, unique descriptions and amounts with at most two decimals. Explicitly mark any absent section.',
  existing: 'Verified saved night form. Source confirmation and day closing remain pending.',
  received: 'Night form received. Source confirmation and day closing remain pending.',
  uncertain: 'Submission outcome is unknown. Check the saved entry; do not submit again.',
  held: 'This day needs further review. Nothing is confirmed closed.',
  others:
    'Somebody else wrote this night form, and adds the photos of its figures. After that you can close the day, too.',
  changed: 'Account, group or source changed. Reopen the review.',
  disabled: 'Guarded night entry is unavailable.',
  unavailable: 'Night review is unavailable. No day-close claim can be made.',
}
