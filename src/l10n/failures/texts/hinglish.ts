/*
 * Hinglish sentences for failed calls, under the same keys as the English ones. They are looked up
 * by reason, by status or by `deniedText`, so a key must keep its meaning and not only its name.
 * Each sentence has to make sense alone, since the reader may see no other explanation. The
 * wording must also differ from the other languages wherever failureText.test.ts compares them, so
 * an English sentence can't simply be copied here.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * `satisfies` checks the keys and also gives the functions their parameter types, which is why
 * `role` and `own` carry none.
 */
export default {
  // No answer, or none that can be read
  offline: 'Internet nahi mil raha. Network dekhkar phir koshish karein.',
  notSent: 'Network nahi hai. Bheja nahi gaya, phir koshish karein.',
  timeout: 'Bahut der tak jawab nahi aaya. Network dekhkar phir koshish karein.',
  stopped: 'Yeh kaam beech mein ruk gaya',
  tooLarge: 'Server ka jawab bahut bada hai.',
  unreadable: 'Server ka jawab padha nahi ja saka',
  conflict: 'Is beech yahan kuchh badal gaya hai. Phir se dekhein.',
  changed: 'Is beech yeh badal gaya hai. Ise band karke phir dekhein.',

  // By the answer's status
  wrongInput: 'Kuchh galat likha hai. Dekhkar phir koshish karein.',
  logInAgain: 'Login ka samay khatam ho gaya. Phir se login karein.',
  notAllowed: 'Aapko iski ijaazat nahi hai.',
  notAvailable: 'Yeh abhi nahi ho sakta. Thodi der baad phir koshish karein.',
  timedOut: 'Bahut der tak jawab nahi aaya. Phir koshish karein.',
  photosTooLarge: 'Photos bahut badi hain. Har photo 10 MB se chhoti rakhein.',
  tooMany: 'Bahut baar koshish ho chuki hai. Thoda rukkar phir karein.',
  unavailable: 'Server abhi kaam nahi kar raha. Thodi der mein phir koshish karein.',
  maintenance: 'Server par kaam chal raha hai. Thodi der baad phir koshish karein.',
  tookLong: 'Server ne bahut der tak jawab nahi diya. Phir koshish karein.',
  other: 'Kuchh gadbad hui. Phir koshish karein.',

  // What the server says in words of its own
  accountTaken: 'Yeh naam ya email pehle se hai. Koi aur phone number daalein.',
  phoneTaken: 'Yeh phone number pehle se darj hai.',
  notYourShop: 'Yeh dukaan ab nahi hai, ya aapko usmein kaam karne ki ijaazat nahi hai.',
  shopNeeded: 'Salesman ke liye dukaan chunein.',
  wrongLogin: 'Naam ya password galat hai.',
  unauthorized: 'Aapko yeh karne ki ijaazat nahi hai.',
  sessionOver: 'Aapke login ka samay khatam ho gaya. Phir se login karein.',

  // What a role may not do
  cannotManage: (role, own) =>
    `${role} ki jaankari badalne ki ijaazat ${own} ko nahi hai. Sirf apne se neeche ke pad waalon ki jaankari badli ja sakti hai.`,
  cannotManageThis:
    'Inki jaankari badalne ki ijaazat aapko nahi hai. Sirf apne se neeche ke pad waalon ki jaankari badli ja sakti hai.',
  // The role stands as it is, without the plural s of English, because "ko" after it does the work
  // of grammar.
  cannotDelete: (role) => `${role} ko hataane ki ijaazat sirf admin ko hai.`,
  cannotDeleteUsers: 'Aapko kisi ko team se hataane ki ijaazat nahi hai.',
  // Names the role to be added; the second sentence gives the rule, that only posts below one's
  // own can be added.
  cannotCreate: (role) =>
    `Aapko ${role} jodne ki ijaazat nahi hai. Sirf apne se neeche ke pad wale jode ja sakte hain.`,
  cannotCreateUsers: 'Aapko is pad par kisi ko jodne ki ijaazat nahi hai.',
  tenantsRestricted: 'Yeh kaam sirf Brevanto ki team kar sakti hai.',
  shopsRestricted: 'Dukaanon mein badlav ki ijaazat sirf admin ko hai.',
  moneyRestricted: 'Paison ke kaam ki ijaazat Assistant Manager ya usse oopar ke pad waalon ko hai.',
  noPermission: 'Aapko iski ijaazat nahi hai. Yeh galat lage to apne admin se baat karein.',
  // "ya usse oopar" says that a higher post will do as well, like "or higher" in English.
  roleNeeded: (role) => `Iske liye ${role} ya usse oopar ka pad chahiye.`,
  // The reader's own post comes after a colon, so any role name fits without changing the
  // sentence. The order of the parameters must stay as in English: needed first, own second.
  otherRoleNeeded: (role, own) => `Iske liye ${role} ka pad chahiye. Abhi aapka pad: ${own}.`,
} satisfies SameAs<typeof en>
