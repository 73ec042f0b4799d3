import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  isWritten: 'Kya yeh pehle se likha hai?',
  yoursAndThis: (amount) => `Aapka: ${amount}. Yeh pehle se likha hai:`,
  tickWhatIsIn: (amount) => `Aapka jod: ${amount}. Ismein jo-jo shaamil hai, us par nishaan lagaayein:`,
  isSame: 'Haan, wahi hai',
  writeMineToo: 'Nahi, mera bhi likhein',
  writeRest: (amount) => `Baaki ${amount} likhein`,
  writeAll: (amount) => `Inmein se koi nahi: ${amount} likhein`,
  notWrittenAgain: 'Dobara nahi likha gaya.',
} satisfies SameAs<typeof en>
