/*
 * Hindi texts for codes by SMS in Latin letters, for those who speak it but rather read it this
 * way. The keys are those of the English texts, and a change of meaning in `hi.ts` mostly concerns
 * this wording too.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  codeBySms: 'SMS se aaya OTP',
  sixDigitsNeeded: '6 ank ka code likhiye',
  wrongCode: 'Code galat hai — phir se likhiye',
  codeExpired: 'Code ka samay khatam ho gaya — naya code mangaaiye',
  numberLooksWrong: 'Yeh number sahi nahi lagta — 10 ank ka mobile number jaanchiye',
  tooManyAttempts: 'Bahut baar koshish hui — kuchh der baad phir koshish kijiye',
  smsLimit: 'SMS ki seema poori ho gayi — baad mein phir koshish kijiye',
  numberBlocked: 'Is number se login nahi ho sakta — support se baat kijiye',
  codeNotSent: 'Code nahi bheja ja saka — thodi der mein phir koshish kijiye',
  notSetUp: 'Is app mein login abhi chaalu nahi hai — support se baat kijiye',
} satisfies SameAs<typeof en>
