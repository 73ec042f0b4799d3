/*
 * Holds the Hindi wording of the desk's questions in the chat, along with the names of the figures
 * that are put into them.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The names in braces are keys, not words: translated, they would no longer match what the notices
 * pass in.
 */
export default {
  'correction.date_ask': 'क्या इस पर्चे की सही तारीख़ {date} है? आपके पक्का करने तक कुछ दर्ज नहीं होगा।',
  'correction.date_pending': 'तारीख़ {date} पक्की हुई। जाँच बाक़ी है; अभी कुछ दर्ज नहीं हुआ।',
  'correction.amount_reply_requested': 'पंक्ति {row}: रकम का जोड़ नहीं बैठता। इस मैसेज पर जवाब देकर सही रकम लिखें।',
  'correction.day_source_reply_requested':
    '{day}: असली फ़ोटो में «{field}» जितना लिखा है, इस सवाल के जवाब में वही लिखकर भेजें। फिर अपना जवाब अलग से पक्का करें। इससे नकद नहीं बदलेगा और दिन बंद नहीं होगा।',

  // Figures of a day
  cash_total: 'कुल नकद',
  upi_total: 'कुल UPI',
  expense_total: 'कुल ख़र्च',
  amount: 'ख़र्च की रकम',
} satisfies SameAs<typeof en>
