/*
 * The Telugu wording; days, hours and minutes each have a form for one and another for several,
 * chosen by `plural`.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notScheduled: 'తేదీ పెట్టలేదు',
  overdue: 'సమయం దాటింది',
  inDays: (n) => plural(n, `${n} రోజుల్లో`, '1 రోజులో'),
  inHours: (n) => plural(n, `${n} గంటల్లో`, '1 గంటలో'),
  inMinutes: (n) => plural(n, `${n} నిమిషాల్లో`, '1 నిమిషంలో'),
  notStarted: 'తనిఖీ మొదలు కాలేదు',
  expectedNotLoaded: 'పుస్తకంలోని నగదు లోడ్ కాలేదు',
} satisfies SameAs<typeof en>
