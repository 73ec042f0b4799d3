/*
 * Takes a sale back in steps: ask for a reason, have codes sent, let them be typed, then send the
 * revert with all three as proof. Asking for new codes repeats the middle steps, while the reason
 * is kept. Leaving at any question ends it without a message. A failed revert may be tried again
 * with the same codes, unless it may already have reached the server.
 */
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { blockWith } from '#classic/kit/stack/blockWith.tsx'
import { defineSheet } from '#classic/kit/stack/defineSheet.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { rowCount, shopNameOf } from '#data/sales/periods/saleGroups.ts'
import { requestRevertOtp } from '#data/sales/sale-entry/revertCode.ts'
import type { RevertProof } from '#data/sales/sale-entry/saleEntryCalls.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { SaleDecisions } from '#data/sales/sales/SaleDecisions.ts'
import { UndoIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { askReason } from '#kit/stack/askReason.tsx'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { datesOf } from '#l10n/dates/dates.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { Busy, Warning } from '../recordActions.tsx'
import type { CodeSheetEnd, CodeSheetInput } from './RevertCodeSheet.tsx'
import { revertTexts } from './texts/index.ts'

/**
 * The sheet's code is imported only when it is needed. It isn't dismissable, so its own buttons
 * are the way out.
 */
const codeSheet = defineSheet<CodeSheetInput, CodeSheetEnd>(() => import(`./RevertCodeSheet.tsx`), {
  maxHeight: 0.95,
  dismissable: false,
})

/**
 * Gives the reason, or undefined when the user cancels. No codes have been requested up to then.
 */
function askWhy(app: App, record: DailySalesRecord) {
  const t = app.get(Bhasha).of(revertTexts)
  const older = app.get(Bhasha).of(olderTexts)
  const common = app.get(Bhasha).of(commonTexts)
  return askReason({
    title: t.revertSale,
    icon: <UndoIcon width={26} color="var(--red-deep)" />,
    text: (
      <div className={shared.stack8}>
        <Warning text={t.revertWarning} />
        <b>{t.recordDetails}</b>
        <KeyValue label={common.shop} value={shopNameOf(record, common.shop)} />
        <KeyValue label={older.date} value={datesOf(app).date(record.recordDate, 'd MMM yyyy')} />
        <KeyValue label={older.amount} value={formatRupees(record.totalSales)} />
        <KeyValue label={t.items} value={older.products(rowCount(record))} />
      </div>
    ),
    label: t.reasonForRevert,
    hint: t.enterReason,
    missing: t.revertReasonNeeded,
    yes: t.requestOtp,
    no: common.cancel,
    danger: true,
    yesTestId: 'revert-request',
    fieldTestId: 'revert-reason',
  })
}

/** Takes an approved sale back, for whoever has a reason and proves by two codes who he is. */
export async function startRevert(app: App, record: DailySalesRecord): Promise<void> {
  const t = app.get(Bhasha).of(revertTexts)
  // Taken before the first question, so a change of session while the user writes the reason is
  // noticed too.
  const isSameSession = app.session.sameAsNow()
  const reason = await askWhy(app, record)
  if (reason === undefined) return
  // Undefined for the first codes, which leaves no countdown: new ones can be asked for at once.
  // After that each request brings a waiting time.
  let resendFrom: Date | undefined
  // Each turn requests codes and opens a new sheet for them. Only the wish for new codes goes
  // round again; a failed request, a changed session, a cancel or typed codes all leave the loop.
  for (;;) {
    const answer = await blockWith(<Busy />, requestRevertOtp(app, record.id))
    if (!isSameSession()) return
    const codes = answer.data
    if (!codes)
      return SnackbarHelper.showError(t.otpNotSent(failureText(app.get(Bhasha), answer, t.unknownError)), 4000)
    app.platform.haptics.medium()
    const end = await open(codeSheet, { codes, resendFrom })
    if (!end) return
    // The two kinds of answer are told apart by the `email` field, and the reason from the start
    // joins the codes here.
    if ('email' in end) return verifyAndRevert(app, record, { ...end, reason })
    resendFrom = end.resendFrom
  }
}

async function verifyAndRevert(app: App, record: DailySalesRecord, proof: RevertProof): Promise<void> {
  const t = app.get(Bhasha).of(revertTexts)
  const common = app.get(Bhasha).of(commonTexts)
  // The first try and any repeat share this one `saving`, and the question below is given it as
  // well.
  const saving = new SureSave(app)
  const revert = () => app.get(SaleDecisions).revert(saving, record.id, proof)
  let end: unknown = await blockWith(<Busy />, revert())
  if (!saving.isCurrent) return
  // The revert may have gone through although the answer was lost. So this only reports it and
  // offers no repeat.
  if (end === 'refused' && saving.refusal?.mayHaveArrived) {
    return SnackbarHelper.showError(t.notReverted(failureText(app.get(Bhasha), saving.refusal, t.unknownError)), 4000)
  }
  if (end !== 'saved') {
    // Without a line: the codes still hold, and one tap is enough.
    const question = { title: t.revertSale, yes: t.verifyAndRevert, no: common.cancel, testId: 'revert-again' }
    // `revert` still holds the same proof, so nothing has to be typed again. Cancelling leaves
    // `end` falsy, and no success is shown.
    end = (await askSure({ ...question, saving, save: revert })) && 'saved'
  }
  if (end === 'saved') SnackbarHelper.showSuccess(t.saleReverted, 4000)
}
