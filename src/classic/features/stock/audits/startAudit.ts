/*
 * Asks the questions and shows the messages around starting, cancelling and finishing an audit.
 * ActiveAudit holds the state and does the saving; the functions here pass the user's answers to
 * it and report how it ended. A start may first go through askToCancel, and afterStep expects that
 * a count has just been submitted.
 */
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { ActiveAudit } from '#data/stock/audits/ActiveAudit.ts'
import type { AuditSession } from '#data/stock/audits/AuditSession.ts'
import type { StartAuditRequest } from '#data/stock/audits/PhysicalAuditService.ts'
import { olderAuditTexts } from '#data/stock/audits/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { auditTypes } from './auditLooks.ts'
import { auditTexts } from './texts/index.ts'

export const SHOWN_MS = 4000

/** What was counted goes with it. */
export const askToCancel = (app: App, audit: ActiveAudit, session?: AuditSession): Promise<true | undefined> => {
  const t = app.get(Bhasha).of(auditTexts)
  return askSure({
    title: t.askCancel,
    text: t.cancelExplained,
    yes: t.cancelAudit,
    no: t.keepAuditing,
    danger: true,
    save: (saving) => audit.cancelAudit(saving, session),
    testId: 'audit-cancel-yes',
  })
}

/** True once it runs. */
export async function startAudit(app: App, request: StartAuditRequest): Promise<boolean> {
  const t = app.get(Bhasha).of(auditTexts)
  const common = app.get(Bhasha).of(commonTexts)
  const audit = app.get(ActiveAudit)
  // A no keeps the running audit and starts nothing; after a yes, the new start goes ahead below.
  if (audit.session && !(await askToCancel(app, audit))) return false
  // While an earlier start is still in doubt, the new request isn't sent: the dialog below takes
  // up the earlier one instead.
  const end = audit.unsureStart ? 'unknown' : await audit.startAudit(request)
  if (end === 'refused')
    SnackbarHelper.showError(audit.error ?? app.get(Bhasha).of(olderAuditTexts).notStarted, SHOWN_MS)
  // Read after the await, so that what this very start has left in doubt is seen too.
  const { unsureStart, startSaving } = audit
  if (unsureStart && startSaving) {
    await askSure({
      title: t[auditTypes[unsureStart.type].label],
      yes: t.startAudit,
      no: common.close,
      saving: startSaving,
      // Sends the start in doubt again, not `request`, which may be for another type of audit.
      save: () => audit.startAudit(unsureStart),
      testId: 'audit-start-again',
    })
  }
  // Taken from the session and not from `end`, so a start that only went through in the dialog
  // counts as well.
  return audit.session !== undefined
}

/** The step that comes last asks whether the audit is done; the other one names what is left. */
export async function afterStep(app: App, audit: ActiveAudit, step: 'cash' | 'inventory'): Promise<boolean> {
  const t = app.get(Bhasha).of(auditTexts)
  const isCash = step === 'cash'
  // With cash submitted and 'inventory' left, isOther is true and the message names inventory as
  // next. If only 'cash' itself is left, it just says that cash was submitted.
  if (audit.stepsLeft.length > 0) {
    const isOther = audit.stepsLeft.includes(isCash ? 'inventory' : 'cash')
    const [submitted, next] = isCash ? [t.cashSubmitted, t.nowInventory] : [t.inventorySubmitted, t.nowCash]
    SnackbarHelper.showSuccess(isOther ? next : submitted, SHOWN_MS)
    return false
  }
  const isCompleted = await askSure({
    title: t.complete,
    text: isCash ? t.cashSubmitted : t.inventorySubmitted,
    reason: { label: t.finalNotes, lines: 2, isOptional: true },
    yes: t.complete,
    no: isCash ? t.addMoreCounts : t.continueCounting,
    save: (saving, notes) => audit.completeAudit(saving, notes),
    testId: 'audit-complete',
  })
  if (isCompleted) SnackbarHelper.showSuccess(t.auditCompleted, SHOWN_MS)
  // Turning the question down gives undefined, which callers get as false.
  return isCompleted ?? false
}
