/*
 * Holds the wording in Hindi written with Latin letters, under the same keys as the English one.
 * The `satisfies` check at the end ties keys and parameters to the English type, so a change there
 * shows up here as a type error.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // No plural is needed, as the number stands apart from the words: "Nahi judi photos: 1" reads as
  // well as with 5.
  notAdded: (n, most) => `Nahi judi photos: ${n} — zyada se zyada ${most}`,
  bothSetsNeeded: 'Dono jodein: beer ke panne aur baaki panne.',
  pagesNotSent: (set, pages) => `${set}, panna number ${pages}: nahi gaya. Internet dekhkar phir koshish karein.`,
  stop: 'Rokein',
  changesAreKept: 'Aapne jo badla hai, woh ek din tak isi phone mein rahega.',
  changes: (n) => `Badlav: ${n}`,
  rowsTaken: (sent, taken) => `Bheji panktiyan: ${sent} · li gayin: ${taken}`,
  rowsNotRead: 'Yeh panktiyan padhi nahi gayin:',
  moreRows: (n) => `+ ${n} aur`,
  pageNumber: (n) => `Panna ${n}`,
  match: 'Mel',
  goodsOnShelf: 'Jo maal dukaan mein hai, par register mein nahi.',
  otherGoods: 'Aur maal',
  remark: 'Khaas baat',
  remarkHint: 'Is stock ke baare mein kya yaad rakhna hai?',
  rowsToSave: (saved) => `Save hone wali panktiyan: ${saved}`,
  rowsLeftOut: (n) => `chhodi hui: ${n}`,
  waitsForApproval: 'Bhej diya. Manager ki manzoori baaki hai.',
  draftIsGone: 'Yeh kaam ab nahi khul sakta. Photos phir se padhwaayein.',
} satisfies SameAs<typeof en>
