/*
 * Names the kinds of drink in Telugu script, except that `foreignLiquor` and `imfl` both read
 * "IMFL" in Latin letters.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  beer: 'బీర్',
  lager: 'లాగర్ బీర్',
  whisky: 'విస్కీ',
  rum: 'రమ్',
  vodka: 'వోడ్కా',
  gin: 'జిన్',
  brandy: 'బ్రాందీ',
  wine: 'వైన్',
  redWine: 'రెడ్ వైన్',
  whiteWine: 'వైట్ వైన్',
  countryLiquor: 'దేశీ మద్యం',
  foreignLiquor: 'IMFL',
  imfl: 'IMFL',
  other: 'ఇతరాలు',
} satisfies SameAs<typeof en>
