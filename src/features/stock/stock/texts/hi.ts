/*
 * Hindi words of the stock tab. The English object is imported as a type only, so its words aren't
 * loaded along with these.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  items: 'माल',
  openingUnderReview: 'शुरुआती स्टॉक की जाँच हो रही है — दर्ज होते ही यहाँ दिखेगा',
  firstDelivery: 'नई दुकान है? पहली बार जो माल आया, उसे लिखें',
  stateUnknown: 'अभी पता नहीं · फिर देखें',
  stockDidNotLoad: 'स्टॉक नहीं खुला — नीचे खींचकर फिर देखें',
  reloadMrps: 'MRP फिर खोलें',
  see: 'देखें',
} satisfies SameAs<typeof en>
