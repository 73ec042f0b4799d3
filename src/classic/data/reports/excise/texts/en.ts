/*
 * Holds the English words for licenses and for excise calls that failed. The tables of the other
 * languages are checked against its keys. `leadOf` adds ": " to a refusal, so those used as a lead
 * end without punctuation.
 */
import { plural } from '#l10n/texts.ts'

export default {
  // How a licence stands
  expired: 'Expired',
  active: 'Active',
  // The only text that takes a value, which is why `Failure` in `ExciseApiService` excludes it.
  expiringIn: (n: number) => plural(n, `Expiring Soon (${n} days)`, `Expiring Soon (1 day)`, `Expiring Soon (today)`),
  fl2a: 'FL-2A (IMFL + Beer + Wine)',
  fl17: 'FL-17 (Country Liquor + Beer)',
  cl2: 'CL-2 (Godown License)',
  composite: 'COMPOSITE (All Categories)',

  // Refusals, before the server's own words
  licensesNotLoaded: 'Failed to load licenses',
  notRenewed: 'Failed to renew license',
  feeNotPaid: 'Failed to pay license fee',
  reportsNotLoaded: 'Failed to load daily reports',
  reportNotMade: 'Failed to auto-generate report',
  reportNotUploaded: 'Failed to upload report',
  dashboardNotLoaded: 'Failed to load dashboard',
  codeCountsNotLoaded: 'Failed to load security code stats',
  codesNotLoaded: 'Failed to load security codes',
  codeNotChecked: 'Failed to validate security code',
  wrongCode: 'Invalid security code',
  notMarkedDamaged: 'Failed to mark codes as damaged',
  noRoom: 'Not paid: this phone has no room left. Free some space and try again.',
}
