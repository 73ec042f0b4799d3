/*
 * Hindi names for the server's categories; `foreignLiquor` and `imfl` share one word, so a reader
 * can't tell them apart by name.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  beer: 'बीयर',
  lager: 'लागर बीयर',
  whisky: 'व्हिस्की',
  rum: 'रम',
  vodka: 'वोदका',
  gin: 'जिन',
  brandy: 'ब्रांडी',
  wine: 'वाइन',
  redWine: 'रेड वाइन',
  whiteWine: 'व्हाइट वाइन',
  countryLiquor: 'देशी शराब',
  foreignLiquor: 'अंग्रेज़ी',
  imfl: 'अंग्रेज़ी',
  other: 'दूसरा माल',
} satisfies SameAs<typeof en>
