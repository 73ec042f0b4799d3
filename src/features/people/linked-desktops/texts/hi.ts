/*
 * Hindi wording for linking computers, held to the English table's type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'Desktop जोड़ें',
  scan: 'QR स्कैन करें',
  // A function, so the address is put in here and needs no mark to replace. The screen passes host
  // and path, without a scheme.
  how: (address) => `कंप्यूटर पर ${address} खोलें — वहाँ दिखे QR को स्कैन करें।`,
  ask: 'इस कंप्यूटर पर लॉगिन करें?',
  yes: 'हाँ, लॉगिन करें',
  no: 'नहीं',
  done: 'Desktop जुड़ गया',
  list: 'जुड़े हुए Desktop',
  none: 'कोई Desktop नहीं जुड़ा',
  remove: 'हटाएँ',
  removed: 'Desktop हटा दिया',
  since: 'जुड़ा',
  expired: 'QR पुराना हो गया — कंप्यूटर पर नया QR आएगा, फिर स्कैन करें',
  used: 'यह QR पहले ही इस्तेमाल हो गया',
  phone: 'यह फ़ोन के ऐप से ही होगा',
  failed: 'नहीं हो पाया — फिर कोशिश करें',
  notqr: 'यह Brevanto का QR नहीं है',
  removeAsk: 'इस Desktop को हटाएँ? वहाँ तुरंत लॉगआउट हो जाएगा।',
  noCamera: 'कैमरा नहीं खुला। ब्राउज़र की सेटिंग में इस साइट को कैमरे की इजाज़त दें, फिर दोबारा आएँ।',
} satisfies SameAs<typeof en>
