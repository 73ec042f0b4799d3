/*
 * Hindi wording for the older call screens, checked by `satisfies` against the shape of the
 * English texts. English is imported as a type only, so it is not loaded along with this language.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  teamCalls: 'टीम की कॉल',
  callReliability: 'कॉल बजेगी या नहीं',
  callHistory: 'पुरानी कॉल',
  searchTeammates: 'टीम में खोजें',
  noTeammatesFound: 'इस नाम का कोई नहीं मिला',
  noTeammatesYet: 'टीम में अभी कोई नहीं',
  teammatesDidNotLoad: 'टीम की सूची नहीं खुली',
  historyDidNotLoad: 'पुरानी कॉल की सूची नहीं खुली',
  teammate: 'टीम का साथी',
  unknown: 'नाम नहीं पता',
  unavailable: 'अभी कॉल नहीं लगेगी',
  openAppToReceive: 'कॉल लेने के लिए उन्हें ऐप खोलना होगा',
  prev: 'पिछला',
  next: 'अगला',
  // The parameters get their types from the `satisfies` below. Page first, then count: (2, 5)
  // gives "पन्ना 2 / 5".
  pageOf: (page, count) => `पन्ना ${page} / ${count}`,
  allGood: 'सब ठीक है — ऐप बंद होने पर भी कॉल बजेगी।',
  someOff: 'कुछ इजाज़तें बंद हैं, इसलिए ऐप बंद होने पर शायद कॉल न बजे।',
  notifications: 'नोटिफ़िकेशन',
  notificationsWhy: 'इससे आने वाली कॉल दिखती है।',
  checkAgain: 'इजाज़तें फिर जाँचें',
  turnOn: 'चालू करें, ताकि कॉल बजे',
  hint: 'इजाज़त देने के लिए फ़ोन की सेटिंग खुल सकती है। कुछ फ़ोन (Xiaomi, Realme, Oppo, Vivo) में Brevanto के लिए "Autostart" भी चालू करें।',
} satisfies SameAs<typeof en>
