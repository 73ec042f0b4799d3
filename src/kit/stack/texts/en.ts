export default {
  notOpened: "This page couldn't be opened",
  notOpenedHint: 'Check your connection and try again.',
  fault: 'Something went wrong on this page',
}
