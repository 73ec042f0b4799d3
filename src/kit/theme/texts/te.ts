/*
 * Telugu status names; the keys are the labels of `statusLook` and mustn't be translated with
 * them.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  approved: 'ఆమోదించారు',
  pending: 'ఆమోదం పెండింగ్',
  rejected: 'తిరస్కరించారు',
  draft: 'అసంపూర్తి',
  completed: 'పూర్తయింది',
  running: 'జరుగుతోంది',
  cancelled: 'రద్దయింది',
  missed: 'మిస్ అయింది',
  other: 'నమోదైంది',
} satisfies SameAs<typeof en>
