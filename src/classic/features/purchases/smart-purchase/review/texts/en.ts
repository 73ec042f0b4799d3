/**
 * English labels for a bill's details; their keys type the others.
 */
export default {
  'purchase.bill_details': 'Bill details',
  'purchase.vendor': 'Vendor',
  'purchase.date': 'Date',
}
