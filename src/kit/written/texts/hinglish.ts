/*
 * Hindi in Latin letters for the same question. Each function has to place its amount in the
 * sentence, since the tests compare the values shown with those that English shows.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  isWritten: 'Kya yeh pehle se likha hai?',
  yoursAndThis: (amount) => `Aapka: ${amount}. Yeh pehle se likha hai:`,
  tickWhatIsIn: (amount) => `Aapka jod: ${amount}. Ismein jo-jo shaamil hai, us par nishaan lagaayein:`,
  isSame: 'Haan, wahi hai',
  writeMineToo: 'Nahi, mera bhi likhein',
  writeRest: (amount) => `Baaki ke ${amount} likhein`,
  writeAll: (amount) => `Nahi, poore ${amount} likhein`,
  notWrittenAgain: 'Yeh pehle se likha tha, isliye dobara nahi likha.',
} satisfies SameAs<typeof en>
