/**
 * English label of the button that opens a sale date's review.
 */
export default {
  reviewSaleDate: 'Review saved date confirmation',
}
