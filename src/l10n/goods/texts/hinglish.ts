/*
 * Names the kinds of drink in Hindi written with Latin letters; `foreignLiquor` and `imfl` both
 * read "Angrezi".
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  beer: 'Beer',
  lager: 'Lager',
  whisky: 'Whisky',
  rum: 'Rum',
  vodka: 'Vodka',
  gin: 'Gin',
  brandy: 'Brandy',
  wine: 'Wine',
  redWine: 'Red wine',
  whiteWine: 'White wine',
  countryLiquor: 'Desi sharab',
  foreignLiquor: 'Angrezi',
  imfl: 'Angrezi',
  other: 'Doosra maal',
} satisfies SameAs<typeof en>
