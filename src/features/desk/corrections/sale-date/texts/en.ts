/**
 * English texts of the sale date review, and the shape that other languages are checked against.
 * The keys are tied to code: the screen picks disabled, changed, held and unavailable by failure
 * code, and the table of hold codes names the keys ending in Review, so a renamed key must change
 * there too. The wording keeps confirming a date apart from recording a sale or closing finance.
 */
export default {
  title: 'Review saved date',
  scope: 'Date confirmation does not record a sale or close finance.',
  original: 'Original OCR',
  load: 'Load source preview',
  confirm: 'Confirm saved reply',
  retry: 'Retry same saved confirmation',

  // Before it is sent
  ask: 'Confirm this saved date reply?',
  originalScope: 'The original photo and OCR stay unchanged. This date confirmation does not close sale or finance.',
  ok: 'OK',

  // What has become of it
  completed: 'Date confirmed; guarded recheck completed. This date confirmation does not close sale or finance.',
  heldResult: 'Date confirmed; this recheck found pending business review.',
  holds: 'Pending review',
  rowsReview: 'Complete page-row review is pending.',
  imageReview: 'Image-quality review is pending.',
  amountReview: 'Row-amount review is pending.',
  finalTotalReview: 'Final-page total review is pending.',
  dayBookReview: 'Intended-day book and print review is pending.',
  dayRecordReview: 'Day-record review is pending.',
  internalReview: 'Internal review is pending.',

  // Why it didn't work
  disabled: 'Date review is not available.',
  changed: 'The account or source changed. Reopen the current saved reply.',
  held: 'The saved source needs review. Date confirmation is pending.',
  unavailable: 'Unable to load the source. Keep the same saved confirmation for retry.',
}
