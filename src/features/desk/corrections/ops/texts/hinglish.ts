import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'Kaam ke sawaal',
  note: '«Hal hua» sirf sawaal band karta hai. Hisaab ki jaanch aur din band karna alag se hota hai.',
  empty: 'Abhi koi sawaal nahi.',
  retry: 'Phir koshish karein',
  statusOpen: 'Jawaab baaki',
  statusAnswered: 'Jawaab aaya',
  statusResolved: 'Hal hua',
  reply: 'Jawaab',
  noReply: 'Abhi jawaab nahi. Chat mein jawaab dein.',
  replyHow: '«Jawaab» dabaayein, ya chat mein sawaal ko dabaakar rakhein — jawaab usi sawaal se judega.',
  replyMissing: 'Chat mein upar ye sawaal dhoondhein aur dabaakar rakhein, phir jawaab dein.',
  markResolved: 'Hal hua',
  reasonTitle: 'Ye hal kyon hua?',
  reasonHint: 'Aapki wajah (kam se kam 3 akshar)',
  cancel: 'Rehne dein',
  done: 'Sawaal hal hua maan liya gaya.',
  questionsDidNotLoad: 'Sawaal nahi aa paaye.',
  notResolved: 'Hal nahi ho paaya. Phir koshish karein.',
  ownerOrAdminOnly: 'Ye sawaal sirf maalik ya admin dekh sakte hain.',
  notTurnedOn: 'Is group mein kaam ki jaanch chalu nahi hai.',
  unavailable: 'Kaam ki jaanch abhi uplabdh nahi. Baad mein koshish karein.',
  noConnection: 'Internet nahi hai. Jaanch kar phir koshish karein.',
} satisfies SameAs<typeof en>
