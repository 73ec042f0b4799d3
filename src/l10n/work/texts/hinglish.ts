/*
 * Holds the shared texts behind the sign-in as Hindi in Latin letters. `satisfies` checks the keys
 * against English and gives the functions' parameters their types.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  enter: 'Likhein',
  takeOut: 'Nikaalein',
  optional: '(agar chaahein)',
  pleaseTryAgain: 'Phir koshish karein',
  couldNotSend: 'Nahi gaya. Phir koshish karein.',
  phoneNo: 'Phone number',
  quickActions: 'YAHAN SE KAREIN',
  cashAndBank: 'CASH AUR BANK',
  salesSummary: 'BIKRI KA SAAR',
  noStockSetUp: 'Is dukaan ka stock abhi darj nahi hua',
  lastChange: 'Aakhri badlav',
  english: 'English',
  hindi: 'Hindi',
  added: (value) => `${value} jud gaya`,
  recorded: (item) => `${item} likh diya`,
  dotPair: (first, second) => `${first} · ${second}`,
  // The noun stays the same for any number, so 0, 1 and 5 differ only in the figure: "1 maal", "5
  // maal".
  itemCount: (n) => `${n} maal`,
  dashPair: (first, second) => `${first} – ${second}`,
  // Both nouns are fixed here too: 1 and 5 give "1 maal · 5 botal".
  itemsAndBottles: (items, bottles) => `${items} maal · ${bottles} botal`,
  logIn: 'Login karein',
  sessionExpired: 'Login ka samay khatam',
  sessionExpiredText: 'Suraksha ke liye aapka login khatam ho gaya hai.\nKripya phir se login karein.',
} satisfies SameAs<typeof en>
