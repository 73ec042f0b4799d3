/*
 * Opens a sale's details or its check report, and asks before a sale is approved or sent back.
 * Decisions go to the server through `SaleDecisions` from within a question, which stays the place
 * where a refusal is explained. Each path ends in a `SaleDecision` or undefined, and `tell` turns
 * that into a message. An approval refused because of the sale's rows goes on to the details
 * instead.
 */
import { type SaleDecision, showSaleDetails } from '#classic/features/sales/sale-details/screens.ts'
import { showAiValidation } from '#classic/features/sales/sale-review/screens.ts'
import { askSure, type SureQuestion } from '#classic/kit/forms/askSure.tsx'
import { blockWith } from '#classic/kit/stack/blockWith.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { rowCount, shopNameOf } from '#data/sales/periods/saleGroups.ts'
import { validationOf } from '#data/sales/sale-entry/AIValidationResult.ts'
import { saleValidation } from '#data/sales/sale-entry/saleEntryCalls.ts'
import { JhagdaNatija } from '#data/sales/sale-sheets/JhagdaNatija.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { SaleDecisions } from '#data/sales/sales/SaleDecisions.ts'
import { mayDecideOn } from '#data/sales/sales/sheetRules.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { CancelledIcon, CheckCircleIcon, WarningIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { reportTexts } from '../texts/index.ts'
import styles from './history.module.css'

const SHOWN_MS = 4000

/**
 * Undefined means that nothing was decided, and then nothing is said.
 */
function tell(app: App, end: SaleDecision | undefined) {
  const t = app.get(Bhasha).of(reportTexts)
  if (end === 'approved') SnackbarHelper.showSuccess(t.recordApproved, SHOWN_MS)
  if (end === 'rejected') SnackbarHelper.showWarning(t.recordSentBack, SHOWN_MS)
}

/**
 * Without a signed-in user the role is undefined, and the rule has to cope with that.
 */
const mayDecide = (app: App, record: DailySalesRecord) => mayDecideOn(app.get(AuthProvider).user?.role, record)

/** All of a sale. What is decided there is done: to ask here again would send it twice. */
export const showRecordDetails = async (app: App, record: DailySalesRecord): Promise<void> =>
  tell(app, await showSaleDetails(record, mayDecide(app, record)))

/** Approves it after a question. Refused for its rows, it opens them: there they can be answered. */
export async function askToApprove(
  app: App,
  record: DailySalesRecord,
  question: Pick<SureQuestion, 'as' | 'title' | 'icon' | 'text' | 'about' | 'testId'>,
): Promise<SaleDecision | undefined> {
  const words = app.get(Bhasha)
  // Carries the refusal out of `save`, whose result can only say how the question ended. It is
  // read after the question has closed.
  let jhagda: JhagdaNatija | undefined
  const isClosed = await askSure({
    ...question,
    yes: words.of(olderTexts).approve,
    accent: 'var(--green-deep)',
    // A refusal about rows is kept aside and reported as 'saved', though nothing was saved: that
    // closes the question so the details can open. Any other refusal is returned as it is and
    // stays in the question, worded by `refused`.
    save: async (saving, _reason, app) => {
      const end = await app.get(SaleDecisions).approve(saving, record)
      const why = end === 'refused' && saving.refusal ? JhagdaNatija.of(saving.refusal) : undefined
      if (!why?.isAboutRows) return end
      jhagda = why
      return 'saved'
    },
    refused: (refusal) => words.of(reportTexts).notApproved(failureText(words, refusal)),
  })
  // Three ways out: refused for its rows, the details open and their decision counts; confirmed,
  // it is 'approved'; left without an answer, it is undefined. The order matters, since the first
  // case also closes the question as done.
  return jhagda ? showSaleDetails(record, true, jhagda) : isClosed && 'approved'
}

const approveRecord = async (app: App, record: DailySalesRecord): Promise<void> => {
  const t = app.get(Bhasha).of(reportTexts)
  const end = await askToApprove(app, record, {
    as: 'sheet',
    title: t.approveRecord,
    icon: <CheckCircleIcon width={26} color="var(--green-deep)" />,
    about: (
      <>
        <KeyValue label={t.askedShop} value={record.shopName || record.shopId} />
        <KeyValue label={t.askedAmount} value={formatRupees(record.totalSales)} />
        <KeyValue label={t.askedItems} value={rowCount(record)} />
        <Warning text={t.stockFalls} />
      </>
    ),
    testId: 'history-approve',
  })
  tell(app, end)
}

/**
 * Unlike an approval this asks for a reason, which is sent along with the record's id.
 */
const rejectRecord = async (app: App, record: DailySalesRecord): Promise<void> => {
  const t = app.get(Bhasha).of(reportTexts)
  const isDone = await askSure({
    as: 'sheet',
    title: t.rejectRecord,
    icon: <CancelledIcon width={26} color="var(--red-deep)" />,
    about: (
      <>
        <KeyValue label={app.get(Bhasha).of(commonTexts).shop} value={record.shopName || record.shopId} />
        <KeyValue label={app.get(Bhasha).of(olderTexts).amount} value={formatRupees(record.totalSales)} />
      </>
    ),
    reason: { label: t.reasonForRejection, hint: t.enterReason, missing: t.reasonNeeded },
    yes: t.reject,
    danger: true,
    save: (saving, reason, app) => app.get(SaleDecisions).sendBack(saving, record.id, reason),
    refused: (refusal) => t.notRejected(failureText(app.get(Bhasha), refusal)),
    testId: 'history-reject',
  })
  tell(app, isDone && 'rejected')
}

/** The report closes before it calls one of these: there nothing was sent yet. */
export async function showValidation(app: App, record: DailySalesRecord): Promise<void> {
  // Taken before the wait, so a report fetched for one session isn't shown in another.
  const isSameSession = app.session.sameAsNow()
  const answer = await blockWith(<Busy />, saleValidation(app.get(ApiClient), record.id))
  if (!isSameSession()) return
  // The server may know of none, though the sheet came with one.
  const checks = [answer.data, validationOf(record)].filter((check) => check !== undefined)
  // A check with a summary wins, and otherwise the server's comes before the sheet's own. If the
  // server's has no summary and the sheet's has one, the sheet's is shown. If there is neither
  // check, this is undefined and the failure text below takes its place.
  const validation = checks.find(({ aiSummary }) => aiSummary) ?? checks[0]
  const words = app.get(Bhasha)
  const decisions = { onApprove: () => approveRecord(app, record), onReject: () => rejectRecord(app, record) }
  // Two separate conditions: `canAct` depends on the role and this record, while the two callbacks
  // are passed only to someone with the `approveSales` permission. Without it, `false` is spread,
  // which adds nothing.
  await showAiValidation({
    sale: record,
    shopName: shopNameOf(record, words.of(commonTexts).shop),
    validation,
    failed: validation ? undefined : failureText(words, answer, words.of(reportTexts).checkNotLoaded),
    canAct: mayDecide(app, record),
    ...(app.get(AuthProvider).may('approveSales') && decisions),
  })
}

/** Covers the screen while the server is asked. */
export const Busy = () => (
  <span className={styles.busy}>
    <Ring size={24} />
  </span>
)

export const Warning = ({ text }: { text: string }) => (
  <p className={styles.warning}>
    <WarningIcon width={20} />
    {text}
  </p>
)
