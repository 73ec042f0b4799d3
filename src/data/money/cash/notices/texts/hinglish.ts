/*
 * Hindi in Latin letters for the notices about cash, with the same keys as the other languages:
 * the match of cash and UPI with the sale, cash held back for its date, and the count of notes. A
 * key that the type of the English texts demands and that is missing here fails the type check at
 * `satisfies`, not at run time.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * {date}, {purpose} and {total} in 'count.message' are literal text here. They may change places
 * to suit the sentence, but not their spelling.
 */
export default {
  // A function, because its two amounts are put in by the caller; they appear exactly as passed.
  cashAndUpi: (cash, upi) => `Nakad ${cash} · UPI ${upi}`,
  matchedByTotal: 'Jod barabar hai',
  confirmed: 'Pakka hua',
  cashUnconfirmed:
    'Nakad aur UPI alag kar liye. N.C. aur bacha nakad saaf nahi padhe gaye, isliye nakad abhi pakka nahi.',
  summaryAwaitsSale: 'Nakad ka hisaab mil gaya; bikri ka nakad darj hote hi milaan hoga.',
  summaryAwaitsDay: 'Nakad ka hisaab mil gaya; us din ki poori bikri aane par nakad aur UPI ka milaan hoga.',
  cashMismatch: 'Nakad aur UPI ke jod aur din ki bikri mein fark hai.',
  cashHoldersUnclear: 'Nakad kiske paas hai, saaf nahi.',
  'message.cash_date_hold': 'Is nakad ka hisaab ruka hai: taareekh saaf nahi hai.',
  'message.cash_date_hold_unread': 'Nakad ke hisaab par likhi taareekh nahi padhi gayi.',
  'message.cash_date_hold_day_mismatch': 'Nakad ke hisaab ki taareekh us din ki nahi hai jo darj ho raha hai.',
  'message.cash_date_hold_provenance_missing': 'Yeh taareekh kis panne se aayi, pata nahi.',
  'message.cash_date_hold_source_mismatch': 'Is taareekh aur iske panne ki taareekh mein fark hai.',
  'message.cash_date_hold_day_missing': 'Yeh nakad kis din ka hai, saaf nahi.',
  'count.message':
    '{date} ki ginti, {purpose}: ₹{total}. Sirf ginti darj hui; nakad saunpa nahi gaya aur din band nahi hua.',
  'count.day': 'Din ka nakad',
  'count.night': 'Raat ka nakad',
} satisfies SameAs<typeof en>
