/**
 * English wording for approving or correcting a sheet; its keys bind the other languages.
 */
export default {
  approve: 'Approve',
  askApproval: 'Approve this sale sheet?',
  stockGoesDown: 'The stock goes down at once.',
  correctSheet: 'Correct the sheet',
  correctOrFill: (received: string) => `Correct the count, or first enter bottles that came later under «${received}».`,
}
