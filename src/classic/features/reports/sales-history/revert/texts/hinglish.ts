/*
 * Holds the same wording as the Hindi file, but in Latin letters: plain strings, plus functions
 * for the messages with a value inside. Its shape is checked against the English texts while
 * compiling, so a key has to keep the name used there. The type-only imports vanish from the
 * running code.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  revertSale: 'Bikri wapas lein',
  revertWarning: 'Botalein phir se stock mein jud jaayengi. Iske liye OTP lagega.',
  recordDetails: 'Parche ki jaankari',
  reasonForRevert: 'Wapas lene ki wajah *',
  revertReasonNeeded: 'Wapas lene ki wajah likhein',
  requestOtp: 'OTP mangaayein',
  unknownError: 'Wajah pata nahi',
  otpNotSent: (why) => `❌ OTP nahi gaya: ${why}`,
  notReverted: (why) => `❌ Bikri wapas nahi hui: ${why}`,
  saleReverted: '✅ Bikri wapas li gayi. Botalein phir stock mein jud gayin.',
  verifyAndRevert: 'Jaanchkar wapas lein',
  otpExpired: 'OTP ka samay nikal gaya. Naya OTP mangaayein.',
  verifyIdentity: 'Pakka karein ki yeh aap hi hain',
  enterCodes: 'Aapke email aur phone par 6 ankon ke do OTP bheje gaye hain. Bikri wapas lene ke liye dono likhein.',
  emailOtp: 'Email ka OTP',
  phoneOtp: 'Phone ka OTP',
  // The number lands at the start of the sentence: 30 gives "30 second mein phir manga sakte
  // hain".
  resendInSeconds: (n) => `${n} second mein phir manga sakte hain`,
  resendCodes: 'Naye OTP mangaayein',
  codeMissing: 'OTP nahi mila?',
  resend: 'Phir mangaayein',
  expiresIn: (time) => `Samay bacha hai: ${time}`,
  codeExpired: 'OTP ka samay nikal gaya',
  enterReason: 'Wajah likhein...',
  items: 'Maal',
} satisfies SameAs<typeof en>
