/*
 * Hindi wording in Latin letters for the older call screens, held by `satisfies` to the shape of
 * the English texts. The import of English is for types only and disappears at run time.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  teamCalls: 'Team ki call',
  callReliability: 'Call bajegi ya nahi',
  callHistory: 'Purani call',
  searchTeammates: 'Team mein khojein',
  noTeammatesFound: 'Is naam ka koi nahi mila',
  noTeammatesYet: 'Team mein abhi koi nahi',
  teammatesDidNotLoad: 'Team ki suchi nahi khuli',
  historyDidNotLoad: 'Purani call ki suchi nahi khuli',
  teammate: 'Team ka saathi',
  unknown: 'Naam nahi pata',
  unavailable: 'Abhi call nahi lagegi',
  openAppToReceive: 'Call lene ke liye unhein app kholna hoga',
  prev: 'Pichhla',
  next: 'Agla',
  // The order of the two numbers matters, as both are put in unchecked: page 2 of 5 must come as
  // (2, 5) to read "Panna 2 / 5".
  pageOf: (page, count) => `Panna ${page} / ${count}`,
  allGood: 'Sab theek hai — app band hone par bhi call bajegi.',
  someOff: 'Kuchh ijaazatein band hain, isliye app band hone par shayad call na baje.',
  notifications: 'Notification',
  notificationsWhy: 'Isse aane wali call dikhti hai.',
  checkAgain: 'Ijaazatein phir jaanchein',
  turnOn: 'Chaalu karein, taaki call baje',
  hint: 'Ijaazat dene ke liye phone ki settings khul sakti hain. Kuchh phone (Xiaomi, Realme, Oppo, Vivo) mein Brevanto ke liye "Autostart" bhi chaalu karein.',
} satisfies SameAs<typeof en>
