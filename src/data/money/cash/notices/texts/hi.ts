/*
 * Hindi wording for the notices about cash: whether cash and UPI agree with the day's sale, why
 * cash is held back over its date, and what recording a count does and doesn't do. The English
 * texts are imported as a type only, so they serve to check the keys and are not loaded with this
 * language.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * In 'count.message' the braces are ordinary characters of the string, so {date}, {purpose} and
 * {total} must keep exactly these names.
 */
export default {
  // Puts both amounts in as given and adds no currency sign, unlike 'count.message', which writes
  // ₹ itself.
  cashAndUpi: (cash, upi) => `नकद ${cash} · यूपीआई ${upi}`,
  matchedByTotal: 'जोड़ बराबर है',
  confirmed: 'पक्का हुआ',
  cashUnconfirmed: 'नकद और UPI अलग कर लिए। N.C. और बचा नकद साफ़ नहीं पढ़े गए, इसलिए नकद अभी पक्का नहीं।',
  summaryAwaitsSale: 'नकद का हिसाब मिल गया; बिक्री का नकद दर्ज होते ही मिलान होगा।',
  summaryAwaitsDay: 'नकद का हिसाब मिल गया; उस दिन की पूरी बिक्री आने पर नकद और UPI का मिलान होगा।',
  cashMismatch: 'नकद और UPI के जोड़ और दिन की बिक्री में फ़र्क़ है।',
  cashHoldersUnclear: 'नकद किसके पास है, साफ़ नहीं।',
  'message.cash_date_hold': 'इस नकद का हिसाब रुका है: तारीख़ साफ़ नहीं है।',
  'message.cash_date_hold_unread': 'नकद के हिसाब पर लिखी तारीख़ नहीं पढ़ी गई।',
  'message.cash_date_hold_day_mismatch': 'नकद के हिसाब की तारीख़ उस दिन की नहीं है जो दर्ज हो रहा है।',
  'message.cash_date_hold_provenance_missing': 'यह तारीख़ किस पन्ने से आई, पता नहीं।',
  'message.cash_date_hold_source_mismatch': 'इस तारीख़ और इसके पन्ने की तारीख़ में फ़र्क़ है।',
  'message.cash_date_hold_day_missing': 'यह नकद किस दिन का है, साफ़ नहीं।',
  'count.message': '{date} की गिनती, {purpose}: ₹{total}। सिर्फ़ गिनती दर्ज हुई; नकद सौंपा नहीं गया और दिन बंद नहीं हुआ।',
  'count.day': 'दिन का नकद',
  'count.night': 'रात का नकद',
} satisfies SameAs<typeof en>
