/*
 * Hindi wording for the same fields, checked against the type of the English texts by the
 * "satisfies" at the end.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  next: 'आगे',
  phoneNumberRequired: 'फ़ोन नंबर (ज़रूरी)',
  enterPhoneNumber: 'फ़ोन नंबर लिखें',
  emailOptional: 'ईमेल (अगर चाहें)',
  enterEmail: 'ईमेल पता लिखें (अगर चाहें)',
  example: (sample: string) => `जैसे: ${sample}`,
  checkingAvailability: 'देख रहे हैं कि यह पहले से किसी के नाम तो नहीं...',
  phoneAvailable: 'यह फ़ोन नंबर चलेगा',
  emailAvailable: 'यह ईमेल चलेगा',
  networkError: 'नेट नहीं मिला - फिर कोशिश करें',
  // The tenant comes first in the sentence, but the parameters keep the English order, as callers
  // pass them by position.
  registeredElsewhere: (name: string, tenant: string) => `${tenant} में ${name} के नाम है — यहाँ लाने के लिए OTP चाहिए`,
  anotherUser: 'किसी और',
  anotherOrganization: 'दूसरे कारोबार',
  selectCountry: 'देश चुनें',
} satisfies SameAs<typeof en>
