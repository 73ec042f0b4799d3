/**
 * Holds the English wording of the desk's questions and the names of the figures. Words in braces
 * are filled in when a notice is shown; {field} gets one of the names at the end, looked up by the
 * target's field.
 */
export default {
  'correction.date_ask': 'Is {date} the right date of this sale sheet? Nothing is recorded until you confirm it.',
  'correction.date_pending': 'Date {date} is confirmed. We are still checking; nothing is recorded yet.',
  'correction.amount_reply_requested':
    "Row {row}: the amount doesn't add up. Reply to this message with the right amount.",
  'correction.day_source_reply_requested':
    'For {day}, reply to this question with the {field} shown in the original photo. Confirm the saved reply separately. This does not change cash or close the day.',

  // Figures of a day
  cash_total: 'Cash total',
  upi_total: 'UPI total',
  expense_total: 'Expense total',
  amount: 'Expense amount',
}
