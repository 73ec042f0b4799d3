/*
 * English texts for a licence's standing and type; their keys are the pattern that the other
 * languages are checked against.
 */
import { plural } from '#l10n/texts.ts'

export default {
  // How a licence stands
  expired: 'Expired',
  active: 'Active',
  expiringIn: (n: number) => plural(n, `Expiring Soon (${n} days)`, `Expiring Soon (1 day)`, `Expiring Soon (today)`),
  fl2a: 'FL-2A (IMFL + Beer + Wine)',
  fl17: 'FL-17 (Country Liquor + Beer)',
  cl2: 'CL-2 (Godown License)',
  composite: 'COMPOSITE (All Categories)',
}
