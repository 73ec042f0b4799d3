/*
 * Telugu wording for the notices about cash: matched or not yet matched with the sale, held back
 * for a doubtful date, or merely counted. The keys follow the type of the English texts, so a new
 * notice has to be added here as well before the types agree.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * Keys with a dot are quoted because they are single flat names such as 'count.day', not nested
 * objects; splitting them up would break the agreement with the English type.
 */
export default {
  // Both arguments are inserted unchanged, so any rounding or currency sign has to be in them
  // already.
  cashAndUpi: (cash, upi) => `నగదు ${cash} · UPI ${upi}`,
  matchedByTotal: 'మొత్తం కూడికతో సరిపోయింది',
  confirmed: 'నిర్ధారణ అయింది',
  cashUnconfirmed: 'నగదు, UPI విడదీశాం; N.C., మిగిలిన అమౌంట్ స్పష్టంగా చదివే వరకు నగదు నిర్ధారణ కాదు.',
  summaryAwaitsSale: 'నగదు లెక్క అందింది; అమ్మకం నగదు నమోదయ్యాక సరిపోలుస్తాం.',
  summaryAwaitsDay: 'నగదు లెక్క అందింది; ఆ రోజు అమ్మకాలన్నీ వచ్చాక నగదు, UPI సరిపోలుస్తాం.',
  cashMismatch: 'నగదు, UPI మొత్తానికీ ఆ రోజు అమ్మకానికీ తేడా ఉంది.',
  cashHoldersUnclear: 'నగదు ఎవరి దగ్గర ఉందో స్పష్టంగా లేదు.',
  'message.cash_date_hold': 'ఈ నగదు ఇంకా నమోదు చేయలేదు: తేదీ స్పష్టంగా లేదు.',
  'message.cash_date_hold_unread': 'నగదు లెక్కలో ఉన్న తేదీ చదవలేకపోయాం.',
  'message.cash_date_hold_day_mismatch': 'నగదు లెక్క తేదీ నమోదు చేస్తున్న రోజుది కాదు.',
  'message.cash_date_hold_provenance_missing': 'ఈ తేదీ ఏ పేజీ నుండి వచ్చిందో తెలియదు.',
  'message.cash_date_hold_source_mismatch': 'ఈ తేదీకీ అది వచ్చిన పేజీకీ తేడా ఉంది.',
  'message.cash_date_hold_day_missing': 'ఈ నగదు ఏ రోజుదో స్పష్టంగా లేదు.',
  'count.message': '{date} నాటి {purpose} లెక్కింపు: ₹{total}. లెక్కింపు మాత్రమే నమోదైంది; నగదు అప్పగించలేదు, రోజు క్లోజ్ కాలేదు.',
  'count.day': 'పగటి నగదు',
  'count.night': 'రాత్రి నగదు',
} satisfies SameAs<typeof en>
