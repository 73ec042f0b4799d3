/*
 * Hindi wording for a shop's first steps, held to the English table's type.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  gettingStarted: 'शुरुआत की सूची',
  firstSale: 'पहली बिक्री',
  firstSaleExplained: 'पहला पर्चा मंज़ूर होते ही निशान लगेगा',
  withParkhi: 'हमारी टीम जाँच रही है',
  addBankAccount: 'बैंक खाता जोड़ें',
  addYourTeam: 'अपनी टीम जोड़ें',
  // The forms go many, one, none; 3 of 5 takes the first, which alone prints done.
  doneOf: (done, total) =>
    plural(done, `${total} में से ${done} काम हो गए`, `${total} में से 1 काम हो गया`, `${total} में से कोई काम नहीं हुआ`),
  setUpOpeningStock: 'शुरुआती स्टॉक दर्ज करें',
} satisfies SameAs<typeof en>
