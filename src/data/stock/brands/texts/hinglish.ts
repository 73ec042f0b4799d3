/*
 * The brand messages in Hindi written with Latin letters, checked against the type of the English
 * ones, so a change there may be needed here.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  noneCreated: 'Chune hue brand se koi maal nahi juda.',
  nameRequired: 'Brand ka naam likhein',
  categoryRequired: 'Prakaar chunein',
  sizeRequired: 'Size chunein',
  costBelowZero: 'Kharid ka daam 0 se kam nahi ho sakta',
  priceBelowZero: 'Bechne ka daam 0 se kam nahi ho sakta',
  mrpBelowPrice: 'MRP bechne ke daam se kam nahi ho sakta',
} satisfies SameAs<typeof en>
