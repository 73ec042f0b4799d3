import { runsTheShop } from '#core/access/permissions.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { DeclMilan, DeclReview } from './declChecks.ts'
import type { DeclOutcome } from './declOutcome.ts'
import type { DeclError } from './declProblems.ts'
import { dayReportNoticeTexts } from './notices/texts/index.ts'
import { dayReportTexts } from './texts/index.ts'

type Texts = TextsOf<typeof dayReportTexts>

/** How a report compares with the sale sheets, in words. */
export function milanText(t: Texts, milan: DeclMilan, pendingReason?: string): string {
  if (milan === 'match') return t.collectionsMatch
  if (milan === 'mismatch') return t.collectionsDiffer
  if (milan === 'totalOnly') return t.totalMatches
  const reasons: Readonly<Record<string, string>> = {
    no_sheet: t.pendingNoSheet,
    sheet_pending_approval: t.pendingApproval,
    sheet_without_photo: t.pendingNoPhoto,
    source_unavailable: t.pendingUnreadable,
  }
  return pendingReason && Object.hasOwn(reasons, pendingReason) ? reasons[pendingReason]! : t.checkPending
}

/**
 * What a manager has said to the report. Before that, managers read that it is their turn, all others that they wait.
 */
export function reviewStateLabel(bhasha: Pick<Bhasha, 'of'>, state: DeclReview, role: string): string {
  if (state === 'questioned') return bhasha.of(dayReportNoticeTexts).managerAsked
  if (state === 'acknowledged') return bhasha.of(dayReportNoticeTexts).seenByManager
  const t = bhasha.of(dayReportTexts)
  return runsTheShop(role.trim().toLowerCase()) ? t.needsYourReview : t.waitingForManager
}

const OUTCOMES = {
  recorded: 'recorded',
  uncertain: 'notConfirmed',
  versionConflict: 'newerVersionSent',
  conflict: 'entryAlreadyUsed',
  forbidden: 'notYourShop',
  invalid: 'valuesRejected',
  notAvailable: 'notAcceptedYet',
  sessionChanged: 'signedInAgain',
} as const satisfies Record<DeclOutcome, keyof Texts>

/** What has become of a report that was sent. */
export const declOutcomeText = (t: Texts, outcome: DeclOutcome): string => t[OUTCOMES[outcome]]

/** What is wrong with a report, or with one field of it. */
export function declErrorText(bhasha: Pick<Bhasha, 'of'>, error: DeclError): string {
  const t = bhasha.of(dayReportTexts)
  const texts: Readonly<Record<DeclError, string>> = {
    dateMissing: t.dateInFuture,
    dateFuture: t.dateInFuture,
    dateTooOld: t.dateTooOld,
    cashMissing: t.amountOrZero,
    amountInvalid: t.twoDecimals,
    expensePurpose: t.writeWhatFor,
    expenseAmount: t.amountAboveZero,
    expenseMethod: t.twoDecimals,
    tooManyExpenses: t.atMostTwentyExpenses,
    totalTooLarge: t.reportTooLarge,
    noteTooLong: t.noteTooLong,
    countMismatch: bhasha.of(cashTexts).countOfOtherShop,
    bodyTooLarge: t.reportTooLarge,
  }
  return texts[error]
}
