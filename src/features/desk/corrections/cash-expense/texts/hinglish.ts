/*
 * Holds the Hinglish words for recording a night's expenses from cash, under the keys that the
 * English texts use.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * `satisfies` checks the entries against the English ones when compiling. `error` leaves open
 * whether the expense was written, while `no_categories` says that nothing was sent: keep that
 * difference.
 */
export default {
  title: 'Nakad kharch darj karein',
  source: 'Source se pushti kiya kharch',
  scope: 'Yeh kharch darj karne par aapke paas ka nakad ghatega. Paison ka hisaab alag se band hota hai.',
  recorded: 'Nakad kharch darj hua. Paison ka hisaab alag se band hota hai.',
  elsewhere: 'Is raat ka kharch pehle hi darj ho chuka hai. Aapke nakad se aur kuchh nahi ghata.',
  saved_category: 'Save ki gayi category',
  category: 'Kharch ki category',
  no_categories: 'Kharch ki categories nahi mili. Kharch nahi bheja gaya.',
  cash: 'Main pushti karta hoon ki yeh kharch isi category mein nakad diya gaya.',
  consume: 'Pushti kiya nakad kharch darj karein',
  recover: 'Wahi kharch dobara jaanchein',
  error: 'Pata nahi chala ki kharch darj hua ya nahi. Dobara karne par wahi kharch jaayega, doosra nahi.',
  not_recorded: 'Pichhli koshish darj nahi hui. Rakam dekhkar phir pakka karein.',
  reload: 'Phir load karein',
} satisfies SameAs<typeof en>
