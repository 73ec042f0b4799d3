/*
 * The Telugu words for counting cash, held against the type of the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'count.saving': 'నగదు లెక్కింపు సేవ్ అవుతోంది…',
  'count.storage_error': 'ఈ నగదు లెక్కింపు ఈ ఫోన్\u200cలో సేవ్ కాలేదు. ఈ పేజీని తెరిచి ఉంచి మళ్ళీ ప్రయత్నించండి.',
  'count.saved': 'నగదు లెక్కింపు ఈ గ్రూప్\u200cలో నమోదైంది',
  'count.invalid': 'ప్రతి నోటు సంఖ్యను 0 నుంచి 999999 వరకు పూర్తి సంఖ్యగా రాయండి. ఆ నోటు ఒక్కటీ లేకపోతేనే 0 రాయండి.',
  'count.receipt': 'రసీదు',
  'count.recorded_at': 'నమోదైన సమయం',
  'count.group': 'ఈ దుకాణం గ్రూప్\u200cను ఎంచుకోండి',
  'count.no_group': 'ఈ దుకాణానికి మీరు నగదు లెక్కింపు పంపగల గ్రూప్ లేదు.',

  // A count of another day that lies on the phone
  notSentYet: (day) => `${day} నగదు లెక్కింపు ఇంకా పంపలేదు`,
  goOnWithIt: 'అదే లెక్కింపు కొనసాగించండి',
  countDay: (day) => `${day} నగదు లెక్కించండి`,
} satisfies SameAs<typeof en>
