import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  next: 'Aage',
  phoneNumberRequired: 'Phone number (zaroori)',
  enterPhoneNumber: 'Phone number likhein',
  emailOptional: 'Email (agar chaahein)',
  enterEmail: 'Email pata likhein (agar chaahein)',
  example: (sample: string) => `Jaise: ${sample}`,
  checkingAvailability: 'Dekh rahe hain ki khaali hai ya nahi...',
  phoneAvailable: 'Yeh phone number le sakte hain',
  emailAvailable: 'Yeh email le sakte hain',
  networkError: 'Net nahi mila - phir koshish karein',
  registeredElsewhere: (name: string, tenant: string) =>
    `${tenant} mein ${name} ke naam hai — yahan laane ke liye OTP chahiye`,
  anotherUser: 'kisi aur',
  anotherOrganization: 'doosre kaarobaar',
  selectCountry: 'Desh chunein',
} satisfies SameAs<typeof en>
