/*
 * Hindi in Latin letters for the stock tab. It is a language of its own here, with the same keys
 * as the English one.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  items: 'Maal',
  openingUnderReview: 'Shuruaati stock ki jaanch ho rahi hai — darj hote hi yahan dikhega',
  firstDelivery: 'Nayi dukaan hai? Pehli baar jo maal aaya, use likhein',
  stateUnknown: 'Abhi pata nahi · Phir dekhein',
  stockDidNotLoad: 'Stock nahi khula — neeche kheenchkar phir dekhein',
  reloadMrps: 'MRP phir kholein',
  see: 'Dekhein',
} satisfies SameAs<typeof en>
