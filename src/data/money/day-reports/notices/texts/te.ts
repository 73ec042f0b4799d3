/*
 * Telugu wording of the day-report notices, checked against the English keys.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  dayReport: 'రోజు లెక్క',
  // The suffix makes an ordinal: 3 reads as the 3rd time.
  sentVersion: (version) => `పంపారు · ${version}వ సారి`,
  replacedByVersion: (version) => `కొత్త లెక్క పంపారు · ${version}వ సారి`,
  reviewed: 'రోజు లెక్క చూశారు',
  seenByManager: 'మేనేజర్ చూశారు',
  managerAsked: 'మేనేజర్ ప్రశ్న అడిగారు',
} satisfies SameAs<typeof en>
