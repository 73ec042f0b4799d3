/**
 * English texts of the layout pieces; their type is the pattern for the other languages.
 */
export default {
  addNew: 'Add New',
  tryAgain: 'Try Again',
  notRefreshed: (when: string) => `Not refreshed since ${when}`,
}
