/*
 * Telugu texts for closing a day's sales. `scope`, `warning` and `closed` each say that the money
 * is not closed by it; keep that when rewording.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  scope: 'అమ్మకం పేజీలు, నిర్ధారించిన సవరణలు మాత్రమే. నగదు, UPI, ఖర్చులు విడిగా క్లోజ్ అవుతాయి.',
  warning: 'అమ్మకంలో ఈ దశను మాత్రమే నిర్ధారించండి. దీంతో డబ్బు లెక్క క్లోజ్ కాదు.',
  closed: 'అమ్మకం క్లోజ్ అయింది. డబ్బు లెక్క విడిగా క్లోజ్ అవుతుంది.',
  pending: 'అమ్మకంలో ఈ దశ సేవ్ అయింది. అమ్మకం ఇంకా క్లోజ్ కాలేదు.',
  report: 'అమ్మకం పేజీల PDF చూడండి',
} satisfies SameAs<typeof en>
