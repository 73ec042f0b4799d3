/*
 * Puts into words what is known of a photographed paper: its kind, its facts, its date and how far
 * it has come. Each function reads the same source and changes nothing. Parts that don't apply
 * become false or empty and are filtered out before the rest is joined or returned.
 */
import { isRealUuid } from '#core/ids/uuid.ts'
import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { hasPeriod, type PhotoManifestSource } from './photoManifest.ts'
import type { photoManifestTexts } from './texts/index.ts'

type Texts = TextsOf<typeof photoManifestTexts>

/** What the paper is. */
export function kindWords({ documentKind, roles }: PhotoManifestSource, t: Texts): string {
  // The kind and the roles count alike, so a sale sheet that also has the cash role gets both
  // words, the sale first.
  const kinds = [documentKind, ...roles]
  const words = [kinds.includes('sale_sheet') && t.saleSheet, kinds.includes('cash_summary') && t.cashSheet]
  return words.filter(Boolean).join(' · ') || t.photoOrPaper
}

/** "" when nothing more is known. */
export function factWords({ pageSet, sizeMl, pageRole }: PhotoManifestSource, t: Texts): string {
  // Beer of 650 ml on a first page gives three parts; a size of 0 means unknown and is left out.
  const set = pageSet === 'beer' ? t.beer : pageSet === 'non_beer' && t.notBeer
  const page = pageRole === 'first' ? t.firstPage : pageRole === 'continuation' && t.nextPage
  return [set, sizeMl > 0 && `${sizeMl} ml`, page].filter(Boolean).join(' · ')
}

export function dateWords(source: PhotoManifestSource, t: Texts, say: (day: IsoDay) => string): string {
  const { periodLabel, periodStart, periodEnd, businessDate } = source
  // A period needs both ends; its own label goes before one built from the two days. Otherwise the
  // business date is used.
  if (periodStart && periodEnd && hasPeriod(source)) return periodLabel || t.period(say(periodStart), say(periodEnd))
  return businessDate ? say(businessDate) : t.dateNotKnown
}

/** A day that was read from the paper and that nobody has confirmed. */
export const observedDate = ({ observedDateCandidate, precheckReceiptId }: PhotoManifestSource): IsoDay | undefined =>
  isRealUuid(precheckReceiptId) ? readIsoDay(observedDateCandidate) : undefined

type State = 'received' | 'kindNotKnown' | 'alreadyIncluded' | 'saleRecorded' | 'notChecked' | 'cashRecorded'

export const isOpenState = (state: State): boolean => state === 'kindNotKnown' || state === 'notChecked'

/** How far the server has come with it, in the order of the steps. */
export function statesOf(source: PhotoManifestSource): readonly State[] {
  const { receiptState, identityState, processingState, businessState, businessDate, recordId } = source
  const isCash = source.documentKind === 'cash_summary'
  // Completed processing doesn't count as done while the business date is empty.
  const isDone = processingState === 'completed' && businessDate !== ''
  const isCashReport = isDone && businessState === 'money_report_recorded' && isCash
  const isDeclared = source.moneyReviewState === 'declaration_recorded' && businessDate !== ''
  const isSale = isDone && identityState === 'identified' && isRealUuid(recordId)
  // Sale states exclude each other, and "notChecked" fills their place unless a cash report is
  // recorded. A posted sale with a real record id gives "received" and "saleRecorded"; with a
  // declaration and the cash role, "cashRecorded" follows.
  const states: (State | false)[] = [
    receiptState === 'received' && 'received',
    identityState === 'unclassified' && 'kindNotKnown',
    isSale && businessState === 'sale_already_included'
      ? 'alreadyIncluded'
      : isSale && businessState === 'sale_posted'
        ? 'saleRecorded'
        : !isCashReport && 'notChecked',
    (isCashReport || (isDeclared && (isCash || source.roles.includes('cash_summary')))) && 'cashRecorded',
  ]
  return states.filter((state) => state !== false)
}
