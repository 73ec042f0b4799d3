/**
 * English texts, whose type the other languages are checked against.
 */
export default {
  selectShop: 'Select Shop',
  noShops: 'No shops available',
}
