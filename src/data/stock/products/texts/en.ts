/**
 * English wording for label photos; the type of this object is what the other languages are held
 * to.
 */
export default {
  notVerified: 'Verification failed',
  priceRead: (mrp: string) => `Back photo read M.R.P. ${mrp} — review below.`,
  verified: 'Photo verified.',
  savedUnverified: 'Photo saved but not auto-verified.',
  savedUnverifiedFor: (why: string) => `Photo saved but not auto-verified (${why}).`,
  selectShopFirst: 'Select a shop first.',
}
