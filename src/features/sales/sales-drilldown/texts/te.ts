/*
 * Gives the Telugu words, with the keys that the English has.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  registerPages: 'రిజిస్టర్ పేజీలు',
  noBrand: 'బ్రాండ్ లేదు',
  noSize: 'సైజు లేదు',
} satisfies SameAs<typeof en>
