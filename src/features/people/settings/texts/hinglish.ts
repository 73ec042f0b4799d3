/*
 * Holds the settings texts in Hindi with Latin letters, checked against the type of the English
 * ones. The dotted keys have to keep their spelling, as code asks for them by name.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  languageExplained: 'Sirf aapke liye. Baaki sabki bhasha wahi rahegi.',
  'settings.log_bhejo': 'Madad ke liye app ki report bhejein',
  'settings.log_galti': 'Report nahi gayi. Dobara koshish karein.',
  logOut: 'Log out karein',
  logOutOfPhone: 'Is phone par log out karein?',
  logOutExplained: 'Wapas aane ke liye apne phone number se phir login karna hoga.',
  unsentStay: 'Aapke kuchh message nahi gaye hain. Unhein bhejne ke liye isi phone par phir login karna hoga.',
  yesLogOut: 'Haan, log out karein',
} satisfies SameAs<typeof en>
