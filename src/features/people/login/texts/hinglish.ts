/*
 * Holds the login texts in Hindi written with Latin letters, under the keys of the English ones.
 * The check at the end compares the object with the type of the English texts, and that import
 * leaves nothing behind at run time.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // The parameters need no types of their own, as the check against the English texts supplies
  // them. Step 3 gives "Kadam 3/3" before the title.
  stepOfThree: (step, title) => `Kadam ${step}/3 · ${title}`,
  // The number stands in the middle of the sentence, so each language needs a function of its own
  // rather than a shared beginning.
  codeSentTo: (phone) => `Code ${phone} par bheja gaya`,
  recaptchaNotice: 'Yeh site reCAPTCHA se surakshit hai; Google ki privacy policy aur shartein laagu hoti hain.',
  fullNumberNeeded: 'Poora 10 ank ka number likhiye',
  tagline: 'Dukaan ka saara hisaab, chat par',
  mobileNumber: 'Mobile number',
  enterMobileNumber: 'Apna mobile number likhiye',
  sendAgain: 'Code nahi mila? Dobara bhejein',
  forAdults: 'Sirf 18+ ke dukaan maalikon aur staff ke liye · Shartein aur privacy policy',
  newAccount: 'Naya Brevanto khaata',
  otpExpired: 'OTP ka samay khatam ho gaya — naya OTP lijiye',
  notSignedIn: 'Login nahi ho paaya — phir se koshish kijiye',
  noRoom: 'Phone mein login ke liye jagah nahi hai — thodi jagah khaali karke phir koshish kijiye',
  tooManyPhones:
    'Yeh Brevanto khaata bahut zyada phone par khula hai — kisi purane phone mein «Log out karein» dabakar phir koshish kijiye',
  hasSecondFactor:
    'Is Brevanto khaate par login ki doosri jaanch chaalu hai — naya app abhi ise nahi khol sakta. Support se baat kijiye',
  hasAccountAlready: 'Yeh number pehle se darj hai — wapas jaakar login kijiye',
} satisfies SameAs<typeof en>
