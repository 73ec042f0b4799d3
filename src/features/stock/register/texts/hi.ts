/*
 * Holds the Hindi register texts, checked against the English ones by SameAs. The English file is
 * imported as a type only, so none of its texts come along.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addBoth: 'आज के रजिस्टर की फ़ोटो जोड़ें: बीयर के पन्ने और बाक़ी पन्ने।',
  addPages: 'पन्नों की फ़ोटो जोड़ें।',
  whichPages: 'फ़ोटो में कौन-से पन्ने हैं? एक पर दबाएँ।',
  setMissing: (set) => `«${set}» के पन्ने अभी बाक़ी हैं। उनके साथ ही रजिस्टर भेजा जा सकता है।`,
  alreadySent: 'पहले भेजे गए',
  pagesNotSent: 'कुछ पन्ने नहीं गए। इंटरनेट देखें और फिर भेजें। कुछ भी दो बार नहीं जाएगा।',
  notPicked: 'फ़ोटो नहीं खुली। फिर से चुनें।',
} satisfies SameAs<typeof en>
