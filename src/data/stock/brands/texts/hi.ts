/*
 * The brand messages in Hindi. `satisfies` checks them against the English ones when compiling,
 * and the English file is imported as a type only.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  noneCreated: 'चुने हुए ब्रांड से कोई माल नहीं जुड़ा।',
  nameRequired: 'ब्रांड का नाम लिखें',
  categoryRequired: 'प्रकार चुनें',
  sizeRequired: 'साइज़ चुनें',
  costBelowZero: 'ख़रीद का दाम 0 से कम नहीं हो सकता',
  priceBelowZero: 'बेचने का दाम 0 से कम नहीं हो सकता',
  mrpBelowPrice: 'MRP बेचने के दाम से कम नहीं हो सकता',
} satisfies SameAs<typeof en>
