export default {
  approve: 'Approve',
  askApproval: 'Approve this sale sheet?',
  stockGoesDown: 'The stock goes down at once.',
  rowsNotReviewed: 'Some rows are not checked yet — see below',
  saleExceedsStock: 'Sale is more than stock — see the red rows below',
  fillStockFirst:
    'If bottles that came later are missing from the stock, enter them under «Stock» first. Otherwise write to our team here.',
  couldNotApprove: 'Could not approve — please check again',
}
