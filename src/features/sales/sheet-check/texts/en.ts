export default {
  approve: 'Approve',
  askApproval: 'Approve this sale sheet?',
  stockGoesDown: 'The stock goes down at once.',
  rowsNotReviewed: 'Some rows are not checked yet — see below',
  saleExceedsStock: 'Sale is more than stock — see the red rows below',
  correctOrFill: (received: string) => `Correct the count, or first enter bottles that came later under «${received}».`,
  couldNotApprove: 'Could not approve — please check again',
}
