/**
 * English words of the stock tab. Their type is the pattern for the other languages: a new key
 * belongs in each.
 */
export default {
  items: 'Items',
  openingUnderReview: 'Opening stock is under review — it will show here once set up',
  firstDelivery: 'New shop? Enter the first delivery',
  stateUnknown: 'Status unknown · Check again',
  stockDidNotLoad: "Couldn't load stock — pull down to try again",
  reloadMrps: 'Load the MRPs again',
  see: 'See',
}
