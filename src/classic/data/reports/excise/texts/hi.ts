/*
 * Holds the Hindi words for licenses and failed excise calls, under the keys of the English table.
 * `satisfies` at the end makes a missing key a type error and gives `n` its type.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // How a licence stands
  expired: 'तारीख़ निकल गई',
  active: 'चालू',
  // The last form names no number: it says that today is the last day. The first is the one that
  // shows `n`.
  expiringIn: (n) => plural(n, `जल्द ख़त्म (${n} दिन में)`, `जल्द ख़त्म (1 दिन में)`, `आज आख़िरी दिन`),
  fl2a: 'FL-2A (अंग्रेज़ी + बीयर + वाइन)',
  fl17: 'FL-17 (देसी + बीयर)',
  cl2: 'CL-2 (गोदाम का लाइसेंस)',
  composite: 'COMPOSITE (हर प्रकार)',

  // Refusals, before the server's own words
  licensesNotLoaded: 'लाइसेंस की सूची नहीं खुली',
  notRenewed: 'नई आख़िरी तारीख़ दर्ज नहीं हुई',
  feeNotPaid: 'भरी हुई फ़ीस दर्ज नहीं हुई',
  reportsNotLoaded: 'रोज़ की रिपोर्ट नहीं खुलीं',
  reportNotMade: 'रिपोर्ट नहीं बनी',
  reportNotUploaded: 'रिपोर्ट पोर्टल पर नहीं गई',
  dashboardNotLoaded: 'जानकारी नहीं खुली',
  codeCountsNotLoaded: 'बोतलों के कोड की गिनती नहीं खुली',
  codesNotLoaded: 'बोतलों के कोड नहीं खुले',
  codeNotChecked: 'कोड की जाँच नहीं हुई',
  wrongCode: 'यह कोड सही नहीं',
  notMarkedDamaged: 'यह दर्ज नहीं हुआ कि इन कोड की बोतलें टूटी हैं',
  noRoom: 'भरी हुई फ़ीस दर्ज नहीं हुई: फ़ोन में जगह नहीं है। थोड़ी जगह ख़ाली करके फिर कोशिश करें।',
} satisfies SameAs<typeof en>
