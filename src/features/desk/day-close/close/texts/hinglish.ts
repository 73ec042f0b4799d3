/*
 * Holds the same kind of words in Hindi written with Latin letters, looked up by name like the
 * other languages. Besides the steps of closing, they cover a night's expenses: when these can't
 * be read, and when a colleague hasn't written his yet. Amounts, names and weekdays are put in as
 * finished text, while page counts come as numbers.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  whichDay: 'Kis din ka hisaab?',
  howManyPages: 'Aapne kitne panne likhe?',
  // `ClosedDay` calls this with a fixed 1 and prints the result as it is, so the form for one has
  // to contain its own number.
  pages: (n: number) => plural(n, `${n} panne`, '1 panna'),
  otherPages: (here: number, written: number) => `Yahan panne: ${here}. Aapne bataaye: ${written}. Phir se ginein.`,
  noPages: 'Is din ka koi panna abhi yahan nahi hai.',
  // The quotation marks belong to this text; the name is passed without them.
  photographFirst: (tools: string) =>
    `Pehle isi chat mein pannon ki photo kheenchein, ya “${tools}” mein bikri likhein.`,
  whoCloses: 'Din ka hisaab maalik, admin ya manager band karte hain.',
  proofsMissing: 'Abhi baaki: raat ki rakmein, har ek ki photo ke saath.',
  deskLooks: 'Hamari team abhi in rakmon ko jaanch rahi hai.',
  // `SheetToCheck` passes the sheet's total and its creator, joined by a dot, or just the one that
  // is known.
  heldBySheet: (sheet: string) => `Is parche se din ka hisaab ruka hai: ${sheet}`,
  makingPdf: 'PDF ban rahi hai. Aadha minute lag sakta hai.',
  allClosed: (day: string) => `${day}: bikri aur paison ka hisaab band ho gaya`,
  enroll: 'Is din ke sabhi panne aa gaye.',
  seal: 'Iske baad koi panna nahi judega.',
  execute: 'Bikri kitaab mein darj hogi.',
  closeSale: 'Bikri ka hisaab poora hua. Ab paison ki baari.',
  lastChange: 'Iske baad kuchh badla nahi ja sakta.',
  expensesNotRead: 'Is raat ke kharch ki suchi nahi khuli, isliye din ka hisaab band nahi hua. Phir koshish karein.',
  othersExpenses: 'Raat ka yeh kharch abhi nahi likha gaya',
  whoWritesThem:
    'Jinhone raat ka form bheja, woh ise ab bhi «Hisaab» mein likh sakte hain. Tab tak kitaab mein unke paas itna nakad zyada dikhega.',
  upiOnSheets: (amount: string) => `Parchon mein UPI: ${amount}`,
  // Said only where the sheets have more than the night: 190 against 150 is told, 190 against 300
  // is not. The UPI line above is said for a difference either way.
  expensesOnSheets: (amount: string) => `Parchon mein kharch: ${amount}`,
  makePdf: 'Paison ka hisaab band hua. Ab uski PDF banaayein.',
  scope: 'Sirf bikri ke parche aur pakke kiye hue sudhaar. Nakad, UPI aur kharch ka hisaab alag se band hoga.',
  warning: 'Sirf bikri ka yeh kadam pakka karein. Isse paison ka hisaab band nahi hota.',
  closed: 'Bikri ka hisaab band hua. Paison ka hisaab alag se band hota hai.',
  pending: 'Bikri ka yeh kadam save ho gaya. Bikri ka hisaab band karna baaki hai.',
  report: 'Bikri ke parchon ki PDF dekhein',
} satisfies SameAs<typeof en>
