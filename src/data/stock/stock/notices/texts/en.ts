/**
 * The keys here are the pattern that the texts of the other languages are checked against.
 */
export default {
  stockIsSetUp: 'Stock is set up',
  sheetsNotReadYet: "Sale sheets won't be read until the stock is set up.",
  stockNotConfirmed: 'Stock check: these were not confirmed —',
  pagesAreWithTeam:
    "Your register pages are with the Brevanto team's check. You can send sale sheets once your stock is set up.",
}
