import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  isWritten: 'क्या यह पहले से लिखा है?',
  yoursAndThis: (amount) => `आपका: ${amount}। यह पहले से लिखा है:`,
  tickWhatIsIn: (amount) => `आपका जोड़: ${amount}। इसमें जो-जो शामिल है, उस पर निशान लगाएँ:`,
  isSame: 'हाँ, वही है',
  writeMineToo: 'नहीं, मेरा भी लिखें',
  writeRest: (amount) => `बाक़ी ${amount} लिखें`,
  writeAll: (amount) => `इनमें से कोई नहीं: ${amount} लिखें`,
  notWrittenAgain: 'दोबारा नहीं लिखा गया।',
  takenOut: 'जो पहले से लिखा था, वह यहाँ से हटा दिया है। बाक़ी देख लें और भेजें।',
  lastWasThere: 'आपकी पिछली एंट्री नहीं लिखी गई, क्योंकि वह पहले से लिखी थी।',
  writeAfterAll: 'फिर भी लिखें',
} satisfies SameAs<typeof en>
