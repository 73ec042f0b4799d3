/*
 * Holds the English wording for sales figures, sheets, approval, entry and reports. The type of
 * this object is what the area's `salesTexts` is built on, so renaming a key or changing a
 * function's parameters reaches the code that uses it. Fixed wording is a plain string, and
 * wording with values is a function. The report entries differ: their braces, as in {filename},
 * are literal text that has to be filled in elsewhere.
 */
import { plural } from '#l10n/texts.ts'

export default {
  // Totals of a period
  sheetTotals: 'Sale sheet totals',
  recordedTotal: 'Recorded sheets total',
  salesOnSheets: 'Sales on sheets · approved + pending',
  cashOnSheets: 'Cash on sale sheets',
  upiOnSheets: 'UPI on sale sheets',
  card: 'Card',
  paytm: 'Paytm',
  sheetsOfDay: 'Sale sheets of this day',
  pastSales: 'Past sales',
  saleClosed: 'The sale of this day is closed',
  noSheet: 'No sales sheet',
  noSheetsInPeriod: 'No sales sheets in this period.',
  noSheetRecorded: 'No sales sheet recorded for this period',
  noApprovedOrPending: 'No approved or pending sale sheets for this period',
  saleSheetsRetry: "Couldn't load sale sheets · Retry",
  salesSheetsRetry: "Couldn't load sales sheets · Retry",
  figuresDidNotLoad: "Couldn't load sales figures",
  notRefreshedRetry: "Couldn't refresh · Retry",

  // Counts
  sheetCount: (n: number) => plural(n, `${n} sheets`, '1 sheet', 'No sheets'),
  // The wording for many comes first, then the one for a single shop. Unlike `sheetCount`, no
  // wording for zero is given here.
  shopCount: (n: number) => plural(n, `${n} shops`, '1 shop'),
  shopsWithoutSheet: (n: number) => plural(n, `${n} shops have no sales sheet`, '1 shop has no sales sheet'),
  // Just the count goes through `plural`; the warning after it is the same for any number, since a
  // sum of sheets doesn't tell what money is there.
  fromRecordedSheets: (n: number) =>
    `From ${plural(n, `${n} recorded sheets`, '1 recorded sheet')} · not cash in hand or bank balance`,
  // With 2 of 5 shops loaded it ends in "(2/5)".
  totalWaiting: (loaded: number, total: number) => `Total shows when every shop has loaded (${loaded}/${total})`,
  // Whole sentences are given for both cases, so each can be worded freely.
  totalNotShown: (n: number) =>
    plural(
      n,
      `Total not shown: ${n} shops didn't load fully · Retry`,
      "Total not shown: 1 shop didn't load fully · Retry",
    ),
  // Both values are put in as they come, so the caller hands over a day and an amount already
  // written out for reading.
  salesRejected: (day: string, removed: string) => `Sales of ${day} rejected, ${removed} removed`,
  salesAwaitingAgain: (day: string, removed: string) => `Sales of ${day} back to awaiting approval, ${removed} removed`,

  // Items of a sheet
  brands: 'Brands',
  rate: 'Rate',
  sizeAndMrp: 'Size · MRP',
  // The size comes first here as in `sizeWithoutMrp`, which takes over when there is no MRP to
  // show.
  sizeWithMrp: (size: string, mrp: string) => `${size}, MRP ${mrp}`,
  sizeWithoutMrp: (size: string) => `${size}, MRP not available`,
  showMore: 'Show more',
  matchedPages: 'Matched pages',
  dailyAccount: 'Daily account',
  noSoldItems: 'No sold items for this selection',
  detailsDidNotLoad: 'Could not load complete sales details. Retry or choose a shorter date range.',
  imagesOfSheets: 'Images attached to the matching sales sheets',
  noImagesOfSheets: 'No source images attached to these sales sheets',
  rowsNotFound: "Couldn't find the rows of this sale sheet.",

  // Approval
  checkAndApprove: 'Check and approve',
  registerApproved: 'Register (approved)',

  // Entering a day's sale
  salesEntry: 'Sales Entry',
  enterDailySale: 'Enter Daily Sale',
  smartSale: 'Smart Sale',
  capturedImages: 'Captured Images',
  askSubmitImages: 'Submit Images?',
  askSubmitSales: 'Submit Daily Sales?',
  submitForApproval: 'Submit for Approval',
  product: 'Product',
  quantity: 'Qty',
  removeItem: 'Remove Item',
  noItemsYet: 'No items added yet',
  noProductsInStock: 'No Products With Stock',
  searchProducts: 'Search products...',
  selectShop: 'Select a Shop',
  selectShopExplained: 'Choose a shop from the header above to view products',

  // Reports
  'report.load_failed': 'Unable to load report',
  'report.error': 'An error occurred',
  'report.pdf_generating': 'Generating PDF…',
  'report.pdf_generating_compact': 'Generating PDF (compact view)…',
  'report.pdf_saved': 'PDF saved: {filename}',
  'report.share': 'Share',
  'report.pdf_generate_failed': 'Failed to generate PDF: {error}',
  'report.pdf_share_failed': 'Failed to share PDF: {error}',
}
