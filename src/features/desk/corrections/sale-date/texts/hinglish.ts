/*
 * Hindi in Latin letters for the sale date review, under the same keys as the English texts,
 * against which satisfies checks them.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * These explain more than they translate. scope says that recording the sale and closing the
 * accounts happen separately, changed sends the user to the chat to open his newest reply, and
 * unavailable tells him that his reply is saved and he can try again. Keep that when rewording,
 * since the English is not a word-for-word guide.
 */
export default {
  title: 'Di hui taareekh dekhein',
  scope: 'Yahan sirf taareekh pakki hoti hai. Bikri darj karna aur paison ka hisaab band karna alag se hota hai.',
  original: 'Panne par padhi gayi taareekh',
  load: 'Panne ki jaankari dekhein',
  confirm: 'Yeh taareekh pakki karein',
  retry: 'Yahi taareekh phir pakki karein',
  ask: 'Yeh taareekh pakki karein?',
  originalScope:
    'Asli photo aur us par padhi gayi taareekh nahi badalti. Isse bikri ya paison ka hisaab band nahi hota.',
  ok: 'Theek hai',
  completed: 'Taareekh pakki hui aur panna phir jaancha gaya. Isse bikri ya paison ka hisaab band nahi hota.',
  heldResult: 'Taareekh pakki hui. Phir jaanchne par kuchh jaanch baaki nikli.',
  holds: 'Jaanch baaki',
  rowsReview: 'Panne ki saari panktiyon ki jaanch baaki hai.',
  imageReview: 'Photo saaf hai ya nahi, yeh jaanch baaki hai.',
  amountReview: 'Panktiyon ki rakam ki jaanch baaki hai.',
  finalTotalReview: 'Aakhri panne ke jod ki jaanch baaki hai.',
  dayBookReview: 'Us din ke register aur chhape panne ki jaanch baaki hai.',
  dayRecordReview: 'Us din ke hisaab ki jaanch baaki hai.',
  internalReview: 'Hamari team ki jaanch baaki hai.',
  disabled: 'Taareekh ki jaanch abhi band hai.',
  changed: 'Login ya panna badal gaya hai. Chat mein apna naya jawab phir kholein.',
  held: 'Is panne ki jaanch baaki hai. Taareekh abhi pakki nahi hui.',
  unavailable: 'Panne ki jaankari nahi khuli. Aapka jawab save hai, phir koshish karein.',
} satisfies SameAs<typeof en>
