/*
 * Telugu wording for the same fields, checked against the type of the English texts by the
 * "satisfies" at the end.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  next: 'తదుపరి',
  phoneNumberRequired: 'ఫోన్ నంబర్ (తప్పనిసరి)',
  enterPhoneNumber: 'ఫోన్ నంబర్ రాయండి',
  emailOptional: 'ఈమెయిల్ (కావాలంటే)',
  enterEmail: 'ఈమెయిల్ చిరునామా రాయండి (కావాలంటే)',
  example: (sample: string) => `ఉదాహరణ: ${sample}`,
  checkingAvailability: 'వాడవచ్చో లేదో చూస్తున్నాం...',
  phoneAvailable: 'ఈ నంబర్ వాడవచ్చు',
  emailAvailable: 'ఈ ఈమెయిల్ వాడవచ్చు',
  networkError: 'నెట్ అందలేదు - మళ్ళీ ప్రయత్నించండి',
  // The ending for "in" is joined straight to the tenant, so a space between them would break the
  // word.
  registeredElsewhere: (name: string, tenant: string) => `${tenant}లో ${name} పేరు మీద ఉంది — ఇక్కడికి మార్చడానికి OTP కావాలి`,
  anotherUser: 'మరొకరి',
  anotherOrganization: 'మరో సంస్థ',
  selectCountry: 'దేశం ఎంచుకోండి',
} satisfies SameAs<typeof en>
