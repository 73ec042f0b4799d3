export default {
  addNew: 'Add New',
  tryAgain: 'Try Again',
}
