/*
 * Holds the Hinglish wording, Hindi in Latin letters, for checking which photo a recorded amount
 * belongs to. It covers the headings and buttons, the outcomes of confirming or publishing, and
 * the failures.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * satisfies holds the entries against the type of the English ones while each entry keeps its own
 * type, such as a function with two arguments.
 */
export default {
  title: 'Rakam ki photo jaanchein',
  scope:
    'Yahan sirf yeh pakka hota hai ki rakam kis photo ki hai. Nakad, stock aur din band karne mein kuchh nahi badalta.',
  recorded: 'Darj rakam',
  answer: 'Aapka bheja jawab',
  publish: 'Jaanch ke liye bhejein',
  confirm: 'Yeh jawab pakka karein',
  reply: 'Jawab dene group mein lautein',
  ready: 'Asli photo aur darj rakam jaanchein.',
  routed_to_desk: 'Jaanch ke liye hamari team ko bheja gaya. Aapke group mein sawaal nahi bheja gaya.',
  published: 'Sawaal group mein hai. Wahin usi sawaal ka jawab dein.',
  confirmed: 'Rakam ki photo pakki hui. Nakad aur din band karne mein kuchh nahi badla.',
  loading: 'Rakam ki photo khul rahi hai…',
  disabled: 'Yeh abhi chaalu nahi hai.',
  changed: 'Login ya photo badal gayi hai. Phir kholein.',
  held: 'Iski jaanch baaki hai. Kuchh pakka nahi hua.',
  // With '300' and '3000' it says that the answer is 300 and the night's form has 3000 written in
  // it. Both come as ready text, so the caller does the formatting.
  nightSays: (answered: string, recorded: string) =>
    `Aapka jawab ${answered} hai, raat ke form mein ${recorded} likha hai.`,
  recordSays: (answered: string, recorded: string) => `Aapka jawab ${answered} hai, darj rakam ${recorded} hai.`,
  nightForm: 'Raat ka form',
  forbidden: 'Aapko ise pakka karne ki ijaazat nahi hai.',
  unavailable: 'Yeh nahi khula. Phir koshish karein.',
  reload: 'Phir kholein',
  doesItShow: 'Kya photo mein yahi rakam hai?',
  paidFromCash: 'Kya yeh kharch aapke nakad se hua?',
  notFromCash: 'Nahi, mere nakad se nahi',
  goOn: 'Aage badhein',
} satisfies SameAs<typeof en>
