/*
 * Hindi wording of the question. The parameters carry no types of their own: `satisfies` takes
 * them from English, so a changed signature there shows up here when types are checked.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  isWritten: 'क्या यह पहले से लिखा है?',
  yoursAndThis: (amount) => `आपका: ${amount}। यह पहले से लिखा है:`,
  tickWhatIsIn: (amount) => `आपका जोड़: ${amount}। इसमें जो-जो शामिल है, उस पर निशान लगाएँ:`,
  isSame: 'हाँ, वही है',
  writeMineToo: 'नहीं, मेरा भी लिखें',
  writeRest: (amount) => `बाक़ी के ${amount} लिखें`,
  writeAll: (amount) => `नहीं, पूरे ${amount} लिखें`,
  notWrittenAgain: 'यह पहले से लिखा था, इसलिए दोबारा नहीं लिखा।',
} satisfies SameAs<typeof en>
