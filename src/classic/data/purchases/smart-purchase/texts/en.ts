/**
 * Holds the English texts around reading a purchase bill: plain strings, and functions where a
 * value has to stand inside the sentence. Other code picks them by key: `purchaseErrorText` turns
 * a 401 page into `logInAgain`, and `handOver` builds its notes from the last group. A key renamed
 * here must therefore be renamed there too.
 */
export default {
  // Reading the pages
  noImages: 'No images provided',
  // The limit comes from the caller, so changing it needs no new text.
  tooManyBills: (most: number) => `Maximum ${most} invoice images allowed`,
  tooManyPasses: (most: number) => `Maximum ${most} gate-pass images allowed`,
  notSubmitted: 'Submit failed',
  notRead: 'Extraction failed',
  readingCanceled: 'Extraction canceled',
  stillReading: 'Extraction is taking longer than expected — check back in a moment from the AI Purchase screen.',
  noResult: (job: string) => `Server returned no result body (job ${job})`,
  // `why` stands in mid-sentence with a full stop after it, so it should bring none of its own.
  resultUnreadable: (why: string) =>
    `Result parsing failed ${why}. Please reload and try again — if it persists, screenshot this and send to support.`,
  // What read pages say as a spreadsheet
  sheetNotLoaded: (why: string) => `Could not download GP Excel: ${why}`,
  sheetNotReady: 'Job not complete yet — wait for extraction to finish',
  noSheet: 'No GP data on this job to export',
  // The line
  offline: 'Could not connect to server. Please check your internet connection.',
  timeout: 'Connection timeout. Please check your internet connection.',
  answerUnreadable: 'the answer can’t be read',
  // When the server sends a page in place of an answer
  logInAgain: 'Session expired. Please login again.',
  notAllowed: 'Access denied. Check your permissions.',
  notOffered: 'Smart Purchase feature not available. Please update.',
  serverError: 'Server error. Please try again.',
  // For a page whose status has no text of its own in `purchaseErrorText`: 429 gives "Server error
  // (429). Please try again."
  serverErrorOf: (status: number) => `Server error (${status}). Please try again.`,
  unavailable: 'Server is temporarily unavailable. Please try again.',
  maintenance: 'Service under maintenance. Please try again later.',
  tookTooLong: 'Server took too long. Please try again.',
  notProcessed: 'Failed to process invoice',
  // Settling rows
  vendorNotCreated: (why: string) => `Could not create vendor: ${why}`,
  newProductNotAdded: (why: string) => `Could not onboard new product: ${why}`,
  productNotAdded: (why: string) => `Could not onboard: ${why}`,
  addItYourself: 'Quick onboarding is not available yet. Please add the product manually.',
  pastBillNotRead: (why: string) => `Disambig request failed: ${why}`,
  pastBillUnclear: 'Could not disambiguate from this image — pick a product manually.',
  pastBillRefused: (status: number) => `Disambig failed: ${status}`,
  // Booking it
  openWarnings: 'Some rows still have unconfirmed warnings.',
  // Notes for whoever enters it by hand
  notWhole: (what: string) => `Didn’t arrive whole: ${what}`,
  // A fragment that `handOver` joins with `brokenBottles` inside `notWhole`: 2 short and 1 broken
  // give "Didn’t arrive whole: 2 short, 1 broken". A count of 0 is left out there.
  shortBottles: (bottles: number) => `${bottles} short`,
  brokenBottles: (bottles: number) => `${bottles} broken`,
  // Both amounts arrive already formatted as rupees.
  costDiffers: (bill: string, last: string) => `Invoice cost ${bill} differs from DB ${last}`,
  wasUnsure: 'Resolved from low confidence match',
  wasAmbiguous: 'Resolved from ambiguous match',
  mapped: (brand: string, product: string) => `Manually mapped: "${brand}" → ${product}`,
}
