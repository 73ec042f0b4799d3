/*
 * The login screen's wording in Hindi written with Latin letters, mixed with English words. It
 * holds no logic: two entries are functions that put values into a sentence, and the rest are
 * plain strings. `satisfies` has the compiler check the object against `SameAs` of the English
 * texts, which are imported as a type only, so this import loads nothing at run time.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // The total of three is part of the wording, so another number of steps needs a change here too.
  // `stepOfThree(2, 'OTP')` gives "Kadam 2/3 · OTP".
  stepOfThree: (step, title) => `Kadam ${step}/3 · ${title}`,
  // `phone` is put in just as it comes, so any grouping of its digits is up to the caller.
  codeSentTo: (phone) => `Code ${phone} par bheja gaya`,
  recaptchaNotice:
    'Yeh site reCAPTCHA se surakshit hai; Google ki Privacy Policy aur Terms of Service laagu hoti hain.',
  fullNumberNeeded: 'Poora 10 ank ka number likhiye',
  tagline: 'Dukaan ka saara hisaab, chat par',
  mobileNumber: 'Mobile number',
  enterMobileNumber: 'Apna mobile number likhiye',
  codeBySms: 'SMS se aaya OTP',
  sendAgain: 'Code nahi mila? Dobara bhejein',
  forAdults: 'Sirf 18+ ke dukaan maalikon aur staff ke liye · Sharten aur privacy policy',
  newAccount: 'Naya khaata',
  sixDigitsNeeded: '6 ank ka code likhiye',
  wrongCode: 'Code galat hai — phir se likhiye',
  codeExpired: 'Code ka samay khatam ho gaya — naya code mangaaiye',
  otpExpired: 'OTP ka samay khatam ho gaya — naya OTP lijiye',
  numberLooksWrong: 'Yeh number sahi nahi lagta — 10 ank ka mobile number jaanchiye',
  tooManyAttempts: 'Bahut baar koshish hui — kuchh der baad phir koshish kijiye',
  smsLimit: 'SMS ki seema poori ho gayi — baad mein phir koshish kijiye',
  numberBlocked: 'Yeh registration maanya nahi hai, ya yeh number band hai — support se baat kijiye',
  codeNotSent: 'Code nahi bheja ja saka — thodi der mein phir koshish kijiye',
  notSignedIn: 'Login nahi ho paya — phir se koshish kijiye',
  tooManyPhones: 'Yeh khaata bahut zyada phone par khula hai — kisi purane phone se logout karke phir koshish kijiye',
  hasSecondFactor:
    'Is khaate par two-step security chaalu hai — naya app abhi ise nahi khol sakta. Support se baat kijiye',
  notSetUp: 'Is app mein login abhi chaalu nahi hai — support se baat kijiye',
  hasAccountAlready: 'Yeh number pehle se darj hai — wapas jaakar login kijiye',
} satisfies SameAs<typeof en>
