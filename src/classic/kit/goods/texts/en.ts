/**
 * The English words for a recorded purchase; their type is what the other languages here are
 * checked against.
 */
export default {
  purchase: 'Purchase',
  items: 'Items',
  totalQty: 'Total Qty',
  tcs: 'TCS (2%)',
  roundOff: 'Round Off',
  shopNamed: (shop: string) => `Shop: ${shop}`,
  auditTrail: 'Audit Trail',
  createdBy: 'Created by',
  invoiceNumber: 'Invoice Number',
  receiptDate: 'Receipt Date',
  photoNotLoaded: 'Failed to load',
  historyNotLoaded: 'Failed to load purchase history',
}
