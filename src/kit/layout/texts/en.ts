export default {
  addNew: 'Add New',
  tryAgain: 'Try Again',
  notRefreshed: (when: string) => `Couldn't refresh. Last refreshed: ${when}`,
}
