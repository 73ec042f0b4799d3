/*
 * Words the four notices in Telugu, where `satisfies` checks the object against a type made from
 * the English texts when compiling, and changes nothing at run time.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'correction.date_ask': 'ఈ సేల్ షీట్ తేదీ {date} సరైనదేనా? మీరు నిర్ధారించే వరకు ఏదీ నమోదు కాదు.',
  'correction.date_pending': 'తేదీ {date} నిర్ధారణ అయింది. ఇంకా తనిఖీ చేస్తున్నాం; ఏదీ నమోదు కాలేదు.',
  'correction.amount_reply_requested': 'వరుస {row}: మొత్తం సరిపోలేదు. ఈ సందేశానికి జవాబుగా సరైన మొత్తం రాయండి.',
  'correction.day_source_reply_requested': 'ఈ తేదీ లెక్కలో ఒక అమౌంట్ స్పష్టంగా లేదు. ఈ సందేశానికి జవాబుగా సరైన అమౌంట్ రాయండి.',
} satisfies SameAs<typeof en>
