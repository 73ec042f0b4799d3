/*
 * Gives the Telugu wording of the correction questions and the figure names, checked in the same
 * way against the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'correction.date_ask': 'ఈ సేల్ షీట్ తేదీ {date} సరైనదేనా? మీరు నిర్ధారించే వరకు ఏదీ నమోదు కాదు.',
  'correction.date_pending': 'తేదీ {date} నిర్ధారణ అయింది. ఇంకా తనిఖీ చేస్తున్నాం; ఏదీ నమోదు కాలేదు.',
  'correction.amount_reply_requested': 'వరుస {row}: అమౌంట్\u200cలో తేడా ఉంది. ఈ సందేశానికి జవాబుగా సరైన అమౌంట్ రాయండి.',
  'correction.day_source_reply_requested':
    '{day} నాటి అసలు ఫోటోలో {field} ఎంత ఉంది? ఈ ప్రశ్నకు జవాబుగా రాయండి. పంపిన జవాబును తర్వాత విడిగా నిర్ధారించండి. దీనివల్ల నగదు మారదు, రోజు క్లోజ్ కాదు.',

  // Figures of a day
  cash_total: 'మొత్తం నగదు',
  upi_total: 'మొత్తం UPI',
  expense_total: 'మొత్తం ఖర్చు',
  amount: 'ఖర్చు అమౌంట్',
} satisfies SameAs<typeof en>
