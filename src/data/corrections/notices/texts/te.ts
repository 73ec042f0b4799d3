import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'correction.date_ask': 'ఈ సేల్ షీట్ సరైన తేదీ {date} అవునా? మీరు నిర్ధారించే వరకు ఏదీ నమోదు కాదు.',
  'correction.date_pending': 'తేదీ {date} నిర్ధారణ అయింది. తనిఖీ బాకీ ఉంది; ఇంకా ఏదీ నమోదు కాలేదు.',
  'correction.amount_reply_requested': 'వరుస {row}: మొత్తం సరిపోలేదు. ఈ సందేశానికి జవాబుగా సరైన మొత్తం రాయండి.',
  'correction.day_source_reply_requested': 'ఈ రోజు ఒక మొత్తం స్పష్టంగా లేదు. ఈ సందేశానికి జవాబుగా సరైన మొత్తం రాయండి.',
} satisfies SameAs<typeof en>
