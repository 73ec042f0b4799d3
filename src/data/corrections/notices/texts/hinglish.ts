/*
 * Words the desk's four correction notices in Hindi with Latin letters; {date} and {row} are
 * filled with values passed under these names, so their spelling must stay.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'correction.date_ask': 'Kya is parche ki sahi taareekh {date} hai? Aapke pakka karne tak kuchh darj nahi hoga.',
  'correction.date_pending': 'Taareekh {date} pakki hui. Jaanch baaki hai; abhi kuchh darj nahi hua.',
  'correction.amount_reply_requested':
    'Pankti {row}: rakam ka jod nahi baithta. Is message par reply karke sahi rakam likhein.',
  'correction.day_source_reply_requested':
    'Is din ki ek rakam saaf nahi hai. Is message par reply karke sahi rakam likhein.',
} satisfies SameAs<typeof en>
