/**
 * Holds the English wording for three stretches of a correction: checking a reply, what the desk
 * asks, and closing a day. The texts lead through separate confirmations, the numbers first and
 * the marked page after, and at several steps say what has not happened yet, so that a saved
 * answer isn't taken for a changed sale. Keys such as 'correction.held' and 'correction.changed'
 * end in the name of a CorrectionCode, which matters when either is renamed. {row} and {date} are
 * placeholders: with row 7, 'Row {row}' reads "Row 7".
 */
export default {
  // Checking a reply
  'correction.review': 'Check your reply',
  'correction.scope': 'This only checks. No sale and no money is changed here.',
  'correction.row': 'Row {row}',
  'correction.loading': 'Loading…',
  'correction.ready': 'Ready to check',
  'correction.check': 'Check the numbers',
  'correction.checked': 'The numbers are right. Now confirm them.',
  'correction.held': "On hold: the numbers don't match yet. Nothing was changed.",
  'correction.confirm': 'Confirm the numbers',
  'correction.load_image': 'Show the marked page',
  'correction.evidence': 'Numbers confirmed. Now look at the marked page.',
  'correction.image_confirm': 'The marked page is right',
  'correction.accepted': 'Your answer is with the desk. The sale has not changed yet.',
  'correction.reload': 'Load again',
  'correction.changed': 'This has changed meanwhile. Load it again.',
  'correction.disabled': 'Corrections are switched off right now.',
  'correction.unavailable': 'Not available right now. Nothing was changed.',

  // What the desk asks
  'correction.date_ask': 'Is {date} the right date of this sale sheet? Nothing is recorded until you confirm it.',
  'correction.date_pending': 'Date {date} is confirmed. We are still checking; nothing is recorded yet.',
  'correction.amount_reply_requested':
    "Row {row}: the amount doesn't add up. Reply to this message with the right amount.",
  'correction.day_source_reply_requested':
    'A figure of this day is not clear. Reply to this message with the right amount.',

  // Closing a day
  'correction.close_date': 'Business day',
  'correction.close_expected': 'How many pages should there be?',
  'correction.close_pages': 'pages',
  'correction.close_lookup': 'Find this day',
  'correction.close_confirm': 'Yes, confirm',
  'correction.close_scope': "Only this day's cash, UPI and expenses close here. The sale stays as it is.",
  'correction.close_warning': 'Confirm this step only. The next step asks you again.',
  'correction.close_pending': 'This step is saved. The day is not closed yet.',
  'correction.close_enroll': "Take this day's pages",
  'correction.close_seal': 'Lock the pages',
  'correction.close_execute': 'Record the sale',
  'correction.close_sources': 'Confirm the amounts',
  'correction.close_close': 'Close the day',
}
