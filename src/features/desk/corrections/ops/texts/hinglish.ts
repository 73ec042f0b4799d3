/*
 * The same words as in Hindi, but in Latin letters, and likewise held to the shape of en.ts by the
 * compiler.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The labels in «» have to stay as the buttons have them: «Hal hua» in note is markResolved,
 * «Jawab» in replyHow is reply. statusResolved happens to read like markResolved, but is a key of
 * its own and shown on the tag, so each can change alone.
 */
export default {
  title: 'Hamari team ke sawaal',
  note: '«Hal hua» sirf sawaal band karta hai. Hisaab ki jaanch aur din band karna alag se hota hai.',
  empty: 'Abhi koi sawaal nahi.',
  retry: 'Phir koshish karein',
  statusOpen: 'Jawab baaki',
  statusAnswered: 'Jawab aaya',
  statusResolved: 'Hal hua',
  reply: 'Jawab',
  noReply: 'Abhi jawab nahi. Chat mein jawab dein.',
  replyHow: '«Jawab» dabaayein, ya chat mein sawaal ko dabakar rakhein — jawab usi sawaal se judega.',
  replyMissing: 'Chat mein oopar yeh sawaal dhoondhein aur dabakar rakhein, phir jawab dein.',
  markResolved: 'Hal hua',
  reasonTitle: 'Yeh sawaal kaise hal hua?',
  reasonHint: 'Aapki wajah (kam se kam 3 akshar)',
  cancel: 'Rehne dein',
  done: 'Sawaal hal hua aur band ho gaya.',
  questionsDidNotLoad: 'Sawaal nahi khule.',
  notResolved: 'Sawaal abhi band nahi hua. Phir koshish karein.',
  ownerOrAdminOnly: 'Yeh sawaal sirf maalik ya admin dekh sakte hain.',
  notTurnedOn: 'Is group mein hamari team sawaal nahi poochhti.',
  unavailable: 'Sawaal abhi nahi khul rahe. Baad mein koshish karein.',
  noConnection: 'Internet nahi hai. Jaanch kar phir koshish karein.',
} satisfies SameAs<typeof en>
