/*
 * Holds the Hinglish wording, Hindi in Latin letters, for booking a proven cash expense, from
 * choosing the category to an outcome that is still unknown. Plain entries are fixed strings;
 * those that depend on amounts or counts are functions.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The English texts are imported as a type, so satisfies checks the entries against them without
 * loading the English wording here.
 */
export default {
  title: 'Nakad kharch darj karein',
  source: 'Photo se pakka kiya hua kharch',
  scope: 'Yeh kharch darj karne par aapke paas ka nakad ghatega. Paison ka hisaab alag se band hota hai.',
  recorded: 'Nakad kharch darj hua. Paison ka hisaab alag se band hota hai.',
  // The arguments come in the other order than in the sentence: (2, 5) gives "5 mein se 2 darj
  // hain."
  partly: (recorded, all) => `${all} mein se ${recorded} darj hain.`,
  writeRest: (amount) => `Baaki ${amount} ka kharch likhein`,
  tooMuch: (recorded, now) =>
    `Aapke nakad se ${recorded} ghat chuke hain, par is raat ka kharch ab ${now} hi hai. Maalik ya admin aapka nakad sahi kar sakte hain.`,
  elsewhere: 'Is raat ka kharch pehle hi darj ho chuka hai. Aapke nakad se aur kuchh nahi ghata.',
  saved_category: 'Pehle chuna tha',
  category: 'Kis cheez par kharch',
  no_categories: 'Kharch ke naamon ki suchi nahi khuli. Koi kharch nahi bheja gaya.',
  cash: 'Haan, yeh kharch isi cheez par hua aur nakad diya gaya.',
  consume: 'Yeh nakad kharch darj karein',
  recover: 'Wahi kharch dobara jaanchein',
  error: 'Pata nahi chala ki kharch darj hua ya nahi. Dobara karne par wahi kharch jaayega, doosra nahi.',
  not_recorded: 'Pichhli koshish darj nahi hui. Rakam dekhkar phir pakka karein.',
  reload: 'Phir kholein',
} satisfies SameAs<typeof en>
