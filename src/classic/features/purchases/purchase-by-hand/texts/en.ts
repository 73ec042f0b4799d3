/*
 * Holds the English words for counting a delivery and for its summary. Texts with a number or an
 * amount in them are functions, and their callers format amounts first. The type of this object is
 * what `countTexts` is built on, so a key that is renamed here changes for its users too.
 */
import { plural } from '#l10n/texts.ts'

export default {
  purchaseEntry: 'Purchase Entry',
  /** All that isn't beer. */
  spirits: 'Whisky',
  // `plural` takes the wording for many before the one for a single item.
  missingInList: (n: number) =>
    plural(n, `${n} items of the bill are not in this list`, '1 item of the bill is not in this list'),
  draftRestored: (age: string) => `Draft restored from ${age}`,
  noProducts: 'No products found',
  // Headings among the products
  recentlyPurchased: 'Recently Purchased',
  previouslyPurchased: 'Previously Purchased',
  otherProducts: 'Other Products',
  searchProducts: 'Search products...',
  sizes: 'Sizes',
  shown: (n: number) => `Show ${plural(n, `${n} entries`, '1 entry')}`,
  // Photos of the bill
  uploadBill: 'Upload Purchase Bill',
  billAttached: (n: number) => plural(n, `${n} Bill Images Attached`, '1 Bill Image Attached'),
  attachBill: 'Attach Invoice Image or PDF',
  tapToAdd: (count: number, most: number) => `Tap to add more (${count}/${most})`,
  addBillImage: 'Add Bill / Receipt Image',
  addBill: 'Add Bill / Receipt',
  addGatePass: 'Add Gate Pass / Transport Pass',
  bill: 'Bill / Receipt',
  gatePass: 'Gate Pass / Transport Pass',
  // The last wording is for 0: an empty list says "No images yet" instead of "0 images".
  images: (n: number) => plural(n, `${n} images`, '1 image', 'No images yet'),
  billPreview: 'Bill Preview',
  filledByAi: 'AI auto-filled quantities from receipt.',
  // Below the list
  filled: 'Filled',
  needsBill: 'Please upload bill / receipt image to proceed',
  review: 'Review Purchase',
  reviewOf: (items: string, total: string) => `Review Purchase (${items} · ${total})`,
  // One product
  mrp: 'MRP',
  ai: 'AI',
  custom: 'CUSTOM',
  mrpOf: (rupees: string) => `${rupees} mrp`,
  buying: (bottles: number) => `Buying ${bottles}`,
  // Takes a string as well, for the "—" that stands where the stock isn't known.
  stock: (bottles: number | string) => `Stock: ${bottles}`,
  // Plain spaces in a row shrink to one on a page; the no-break spaces keep the gap around the dot
  // wide.
  costAndStock: (cost: string, bottles: number | string) => `Cost: ${cost}\u00a0 • \u00a0Stock: ${bottles}`,
  // Before it is sent
  summary: 'Purchase Summary',
  selectVendorFirst: 'Please select a vendor first',
  noItems: 'No items',
  billNumber: 'Invoice / Receipt number',
  submit: 'Submit for Approval',
  submitting: 'Submitting…',
  uploading: (n: number) => `Uploading ${plural(n, `${n} images`, '1 image')}…`,
  notUploaded: (n: number) =>
    `Could not upload ${plural(n, `${n} images`, '1 image')}. Please retry before submitting.`,
  stockAdded: 'Stock added successfully',
  submitted: 'Purchase submitted for approval',
  notSubmitted: 'Failed to submit',
  // What is odd about it
  reviewBefore: 'Review before submitting',
  goBackAndFix: 'Go back & fix',
  submitAnyway: 'Submit anyway',
  // The verb is inside `plural`, as it changes with the number: "3 items have", "1 item has". A
  // test compares this warning word for word.
  withoutRate: (n: number) => `${plural(n, `${n} items have`, '1 item has')} ₹0 rate — total may be incomplete.`,
  // Counts brands, not lines: one brand on three lines is "1 brand appears".
  moreThanOnce: (n: number) =>
    `${plural(n, `${n} brands appear`, '1 brand appears')} more than once — please verify with the vendor.`,
  notAsPrinted: (items: string, bill: string) => `The items add up to ${items}, the bill says ${bill}.`,
  numberMissing: 'Invoice / Receipt number is empty.',
}
