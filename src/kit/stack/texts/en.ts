/**
 * The keys here are the pattern that the other languages are checked against.
 */
export default {
  notOpened: "This page couldn't be opened",
  notOpenedHint: 'Check your connection and try again.',
  fault: 'Something went wrong on this page',
  leave: 'Leave this page?',
  notSaved: "What you have entered here isn't saved yet.",
  goOn: 'Leave',
  stay: 'Stay here',
}
