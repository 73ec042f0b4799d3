/*
 * Names the roles in Telugu; the escape in `salesman` is a zero-width non-joiner, which keeps its
 * two halves from fusing into one cluster.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  staff: 'సిబ్బంది',
  salesman: 'సేల్స్\u200cమన్',
  executive: 'ఎగ్జిక్యూటివ్',
  assistantManager: 'అసిస్టెంట్ మేనేజర్',
  manager: 'మేనేజర్',
  owner: 'యజమాని',
  admin: 'అడ్మిన్',
} satisfies SameAs<typeof en>
