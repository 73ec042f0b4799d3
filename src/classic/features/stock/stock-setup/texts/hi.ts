/*
 * Holds the Hindi wording for the same keys as the English one. The `satisfies` at the end makes a
 * missing key a type error, and it also gives the parameters their types, which is why none are
 * written here.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // The count follows a colon, so one wording serves 1 photo as well as 5.
  notAdded: (n, most) => `नहीं जुड़ी फ़ोटो: ${n} — ज़्यादा से ज़्यादा ${most}`,
  bothSetsNeeded: 'दोनों जोड़ें: बीयर के पन्ने और बाक़ी पन्ने।',
  pagesNotSent: (set, pages) => `${set}, पन्ना नंबर ${pages}: नहीं गया। इंटरनेट देखकर फिर कोशिश करें।`,
  stop: 'रोकें',
  changesAreKept: 'आपने जो बदला है, वह एक दिन तक इसी फ़ोन में रहेगा।',
  changes: (n) => `बदलाव: ${n}`,
  rowsTaken: (sent, taken) => `भेजी पंक्तियाँ: ${sent} · ली गईं: ${taken}`,
  rowsNotRead: 'ये पंक्तियाँ पढ़ी नहीं गईं:',
  moreRows: (n) => `+ ${n} और`,
  pageNumber: (n) => `पन्ना ${n}`,
  match: 'मेल',
  goodsOnShelf: 'जो माल दुकान में है, पर रजिस्टर में नहीं।',
  otherGoods: 'और माल',
  remark: 'ख़ास बात',
  remarkHint: 'इस स्टॉक के बारे में क्या याद रखना है?',
  rowsToSave: (saved) => `सेव होने वाली पंक्तियाँ: ${saved}`,
  rowsLeftOut: (n) => `छोड़ी हुई: ${n}`,
  waitsForApproval: 'भेज दिया। मैनेजर की मंज़ूरी बाक़ी है।',
  draftIsGone: 'यह काम अब नहीं खुल सकता। फ़ोटो फिर से पढ़वाएँ।',
} satisfies SameAs<typeof en>
