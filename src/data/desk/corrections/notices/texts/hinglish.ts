/*
 * Holds the Hinglish wording, Hindi in Latin letters, of the desk's questions, along with the
 * names of the figures put into them.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * With cash_total the day's question reads "asli photo mein «Kul nakad» jitna likha hai", so the
 * names must fit inside that sentence.
 */
export default {
  'correction.date_ask': 'Kya is parche ki sahi taareekh {date} hai? Aapke pakka karne tak kuchh darj nahi hoga.',
  'correction.date_pending': 'Taareekh {date} pakki hui. Jaanch baaki hai; abhi kuchh darj nahi hua.',
  'correction.amount_reply_requested':
    'Pankti {row}: rakam ka jod nahi baithta. Is message par reply karke sahi rakam likhein.',
  'correction.day_source_reply_requested':
    '{day}: asli photo mein «{field}» jitna likha hai, is sawaal ke jawab mein wahi likhkar bhejein. Phir apna jawab alag se pakka karein. Isse nakad nahi badlega aur din band nahi hoga.',

  // Figures of a day
  cash_total: 'Kul nakad',
  upi_total: 'Kul UPI',
  expense_total: 'Kul kharch',
  amount: 'Kharch ki rakam',
} satisfies SameAs<typeof en>
