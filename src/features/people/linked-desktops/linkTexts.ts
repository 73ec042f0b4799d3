/*
 * Keeps the wording for linking computers in three whole tables and makes two choices: a language
 * picks a table, an error code picks a key. The English table gives the type that the others and
 * the codes are checked against. To explain a refusal, a caller turns the code into a key and
 * reads that key from the chosen table.
 */
import type { Language } from '#core/config/languages.ts'

/**
 * Only the type is taken, so it may stand before en itself. The values count as plain strings,
 * which leaves translations free to differ.
 */
type Column = typeof en
export type LinkText = keyof Column

/**
 * {address} in how is literal text, not a template: whoever shows the sentence has to put the
 * address in, so a translation must keep the mark unchanged.
 */
const en = {
  title: 'Link desktop',
  scan: 'Scan QR',
  how: 'Open {address} on the computer and scan the QR shown there.',
  ask: 'Sign in on this computer?',
  yes: 'Yes, sign in',
  no: 'No',
  done: 'Desktop linked',
  list: 'Linked desktops',
  none: 'No desktop linked',
  remove: 'Remove',
  removed: 'Desktop removed',
  since: 'Linked',
  expired: 'This QR has expired — a new one shows on the computer, scan again',
  used: 'This QR was already used',
  phone: 'Approve from the phone app',
  failed: 'Could not do it — try again',
  notqr: 'This is not a Brevanto QR',
  removeAsk: 'Remove this desktop? It is signed out at once.',
  noCamera: 'The camera can’t be used. Allow it in the browser’s settings for this site, then come back.',
}

/**
 * The annotation makes a missing or an extra key a compile error.
 */
const hi: Column = {
  title: 'Desktop जोड़ें',
  scan: 'QR स्कैन करें',
  how: 'कंप्यूटर पर {address} खोलें — वहाँ दिखे QR को स्कैन करें।',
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
}

/**
 * linkTexts ends on this table, so a language added later reads these words until it gets a branch
 * of its own.
 */
const hinglish: Column = {
  title: 'Desktop jodein',
  scan: 'QR scan karein',
  how: 'Computer par {address} kholein — wahan dikhe QR ko scan karein.',
  ask: 'Is computer par login karein?',
  yes: 'Haan, login karein',
  no: 'Nahi',
  done: 'Desktop jud gaya',
  list: 'Jude hue Desktop',
  none: 'Koi Desktop nahi juda',
  remove: 'Hatayein',
  removed: 'Desktop hata diya',
  since: 'Juda',
  expired: 'QR purana ho gaya — computer par naya QR aayega, phir scan karein',
  used: 'Yeh QR pehle hi use ho gaya',
  phone: 'Yeh phone ke app se hi hoga',
  failed: 'Nahi ho paya — phir koshish karein',
  notqr: 'Yeh Brevanto ka QR nahi hai',
  removeAsk: 'Is Desktop ko hatayein? Wahan turant logout ho jaayega.',
  noCamera: 'Camera nahi khula. Browser ki setting mein is site ko camera ki ijaazat dein, phir dobara aayein.',
}

/** These screens speak three languages; whoever reads Telugu or Kannada gets the words in Latin letters. */
export const linkTexts = (language: Language): Column => (language === 'en' ? en : language === 'hi' ? hi : hinglish)

/**
 * A code that isn't listed ends as 'failed', so a new one needs an entry here before it gets its
 * own wording.
 */
const OF_CODE: Readonly<Record<string, LinkText>> = {
  link_expired: 'expired',
  link_already_used: 'used',
  link_needs_phone: 'phone',
}

/** Which text says why a link wasn't made. */
export const linkErrorText = (code: string): LinkText => (Object.hasOwn(OF_CODE, code) ? OF_CODE[code]! : 'failed')
