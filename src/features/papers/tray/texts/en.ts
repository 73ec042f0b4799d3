/*
 * Holds the English wording of the tray, as one object of plain strings and of functions for texts
 * with a number. `index.ts` takes its type from here for `trayTexts`, so the keys and the
 * parameters of the functions are what callers are checked against. Names in braces, such as
 * {what} or {ml}, are placeholders inside ordinary strings, and the compiler doesn't check that
 * they are filled.
 */
import { plural } from '#l10n/texts.ts'

/**
 * Some keys are also built from or matched to codes elsewhere in form: "tray.mark.B4:amount" has
 * the shape that `markKey` gives, with the column in lower case. `VerdictBlock` asks for others by
 * their string, such as "tray.retry_check", so a renamed key must be searched for as text too.
 */
export default {
  // The forms after the count are for many, for one and for none: 3 gives "3 pages need a look", 1
  // gives "1 page needs a look".
  heldPages: (count: number) =>
    plural(count, `${count} pages need a look`, '1 page needs a look', '0 pages need a look'),
  checkedFine: 'Checked ✓',
  captionHint: 'Add a caption (optional)',
  // Puts the number in as it comes. An index from 0 would call the first page "Page 0".
  pageNumber: (page: number) => `Page ${page}`,
  // With nothing to send the label is the bare "Send", without a number.
  sendPages: (count: number) => plural(count, `Send ${count} pages`, 'Send 1 page', 'Send'),
  // At zero it keeps the word "checked", unlike `sendPages`, so the two labels stay apart even
  // without a number.
  sendCheckedPages: (count: number) =>
    plural(count, `Send ${count} checked pages`, 'Send 1 checked page', 'Send checked pages'),
  // Has no form of its own for zero, and the form for one leaves the number out.
  photosKept: (count: number) =>
    plural(
      count,
      `${count} photos are kept here, not sent yet. Tap the camera to go on.`,
      'The photo is kept here, not sent yet. Tap the camera to go on.',
    ),
  keepForLater: 'Keep for later',
  // The number stands after a colon, so one wording fits every count and `plural` isn't needed.
  checkAgain: (count: number) => `Check again: ${count}`,
  moreActions: 'More',
  goesAsPhoto: 'Goes as an ordinary photo. If it is a register page, tap ⋮',
  noPageSeen: 'No register page can be seen in this photo. Take it again, or send it as a photo.',

  // The photo itself
  blurred: 'The photo is blurred — send a clear photo again',
  tooDark: 'The photo is too dark — send it again in good light',
  tooBright: 'The photo has too much glare — send it again out of direct light',
  tooPale: 'The photo is faded and the writing is not clear — send it again in good light',
  'tray.binarised': 'This page is pure black and white — take it again in colour',
  'tray.photo_clear': 'The photo is clear',

  // The server's check
  'precheck.sending': 'Checking…',
  'precheck.btn.retake': 'Retake',
  'precheck.btn.write_then_retake': 'Write, then retake',
  'review.btn.submit_anyway': 'Send anyway',
  'tray.waiting_check': 'Waiting for its turn',
  'tray.check_incomplete': 'Not checked yet',
  'tray.check_service_unavailable': 'The page could not be checked. Look at your network and check again.',
  'tray.check_unavailable': 'This page could not be checked. Check it again, or take a new photo.',
  'tray.retry_check': 'Check again',
  'tray.send_unchecked': 'Could not be checked now. You can send it all the same; our team will look at it.',
  'tray.send_for_review': 'Send for checking by our team',
  'tray.review_financial_hold': 'Our team will check this page. Until then no money is booked from it.',
  'tray.no_server_checks': 'sent as it is',
  'tray.other_shop_note': 'This page may belong to another shop',
  'tray.missing_note': 'Please check: {what}',

  // What a page shows
  'tray.kind_sale_sheet': 'Sale sheet',
  'tray.kind_invoice': 'Purchase bill',
  'tray.kind_gate_pass': 'Gate pass',
  'tray.panna.beer': 'Beer page',
  'tray.panna.size': '{ml} ML page',
  'tray.mark.B1': 'Shop name',
  'tray.mark.B2': 'Date',
  'tray.mark.B3': 'Figures',
  'tray.mark.B3.panna': 'Figures · {panna}',
  'tray.mark.B4': 'Total',
  'tray.mark.B4:amount': 'Total amount',
  'tray.mark.C1': 'Shop name',
  'tray.mark.C2': 'Date',
  'tray.mark.C3': 'Stock',
  'tray.mark.C4': 'Total',

  // Working with pages
  'tray.camera_page_n': 'Page {n}',
  'tray.help': 'Help',
  'tray.page_position': '{page} of {total}',
  'tray.check_progress': 'Checking {active} · waiting {queued} · done {done}',
  'tray.check_progress_retry': 'Checking {active} · waiting {queued} · done {done} · check again {retry}',
  'tray.check_retry_count': 'Not checked yet: {count}. Look at your network.',
  'tray.send_as_photo': 'Send as a photo',
  'tray.use_sale_checks': 'Check it as a page',
  'tray.normal_source_missing': 'The photo could not be read. Take it again.',
  'tray.edit_failed': 'The photo could not be changed. Try again.',
  'tray.alag.title': 'Set aside: {n}',
  'tray.alag.bhejo': 'Send it all the same',
  'tray.alag.hatao': 'Remove',
}
