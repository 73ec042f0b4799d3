import { isRealUuid } from '#core/ids/isRealUuid.ts'
import { hasPeriod, type PhotoManifestSource } from './photoManifest.ts'

// The list of papers is read out between shop and desk, and speaks Hindi to everybody.

/** What the paper is. */
export function kindWords({ documentKind, roles }: PhotoManifestSource): string {
  const kinds = [documentKind, ...roles]
  const words = [kinds.includes('sale_sheet') && 'बिक्री पर्चा', kinds.includes('cash_summary') && 'कैश पर्चा']
  return words.filter(Boolean).join(' · ') || 'फ़ोटो / कागज़'
}

const PAGE_SETS: Readonly<Record<string, string>> = { beer: 'बीयर', non_beer: 'शराब' }
const PAGE_ROLES: Readonly<Record<string, string>> = { first: 'पहला पन्ना', continuation: 'अगला पन्ना' }

/** "" when nothing more is known. */
export const factWords = ({ pageSet, sizeMl, pageRole }: PhotoManifestSource): string =>
  [PAGE_SETS[pageSet], sizeMl > 0 && `${sizeMl} ml`, PAGE_ROLES[pageRole]].filter(Boolean).join(' · ')

export function dateWords(source: PhotoManifestSource): string {
  const { periodLabel, periodStart, periodEnd, businessDate } = source
  if (hasPeriod(source)) return periodLabel || `${periodStart} से ${periodEnd}`
  return businessDate || 'तारीख़ तय नहीं'
}

/** A day that was read from the paper and that nobody has confirmed. */
export const observedDate = ({ observedDateCandidate, precheckReceiptId }: PhotoManifestSource): string =>
  isRealUuid(precheckReceiptId) ? observedDateCandidate : ''

/** How far the server has come with it, in the order of the steps. */
export function stateWords(source: PhotoManifestSource): readonly string[] {
  const { receiptState, identityState, processingState, businessState, businessDate, recordId } = source
  const isCash = source.documentKind === 'cash_summary'
  const isDone = processingState === 'completed' && businessDate !== ''
  const isCashReport = isDone && businessState === 'money_report_recorded' && isCash
  const isDeclared = source.moneyReviewState === 'declaration_recorded' && businessDate !== ''
  const isSale = isDone && identityState === 'identified' && isRealUuid(recordId)
  const words = [
    receiptState === 'received' && 'मिल गई',
    identityState === 'unclassified' && 'पहचान बाकी',
    isSale && businessState === 'sale_already_included'
      ? 'पहले से शामिल'
      : isSale && businessState === 'sale_posted'
        ? 'बिक्री दर्ज'
        : !isCashReport && 'जाँच बाकी',
    (isCashReport || (isDeclared && (isCash || source.roles.includes('cash_summary')))) && 'कैश हिसाब दर्ज',
  ]
  return words.filter((word) => word !== false)
}
