/**
 * English messages for brand details that are missing or contradict each other; the other
 * languages are checked against this object's type.
 */
export default {
  noneCreated: 'No products were created from the selected brands.',
  nameRequired: 'Brand name is required',
  categoryRequired: 'Category is required',
  sizeRequired: 'Size is required',
  costBelowZero: 'Buying price cannot be negative',
  priceBelowZero: 'Selling price cannot be negative',
  mrpBelowPrice: 'MRP cannot be less than selling price',
}
