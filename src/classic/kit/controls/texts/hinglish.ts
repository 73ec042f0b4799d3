/*
 * Hindi in Latin letters for the same fields, with English words such as "Phone number" kept;
 * "satisfies" checks it against the English object.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  next: 'Aage',
  phoneNumberRequired: 'Phone number (zaroori)',
  enterPhoneNumber: 'Phone number likhein',
  emailOptional: 'Email (agar chaahein)',
  enterEmail: 'Email pata likhein (agar chaahein)',
  example: (sample: string) => `Jaise: ${sample}`,
  checkingAvailability: 'Dekh rahe hain ki yeh pehle se kisi ke naam to nahi...',
  phoneAvailable: 'Yeh phone number chalega',
  emailAvailable: 'Yeh email chalega',
  networkError: 'Net nahi mila - phir koshish karein',
  // The sentence supplies "mein" and "ke" itself, so tenant and name are passed without them.
  registeredElsewhere: (name: string, tenant: string) =>
    `${tenant} mein ${name} ke naam hai — yahan laane ke liye OTP chahiye`,
  anotherUser: 'kisi aur',
  anotherOrganization: 'doosre kaarobaar',
  selectCountry: 'Desh chunein',
} satisfies SameAs<typeof en>
