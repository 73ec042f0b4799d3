/*
 * Telugu texts of the supplier screens. The English object is imported as a type only, for the
 * check by `satisfies` at the end.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  supplier: 'సరఫరాదారు',
  inactive: 'ఇప్పుడు కొనడం లేదు',
  supplierNotFound: 'ఈ సరఫరాదారు దొరకలేదు',
  enterName: 'పేరు రాయండి',
  amount: 'అమౌంట్',
  validAmount: 'సరైన అమౌంట్ రాయండి, ఉదా. 1250 లేదా 1250.50',
  paidBy: 'ఎలా చెల్లించారు',
  creditCard: 'క్రెడిట్ కార్డ్',
  note: 'గమనిక',
  lookingForLast: 'మీ గత చెల్లింపు నమోదైందో లేదో చూస్తున్నాం…',
} satisfies SameAs<typeof en>
