import { ActiveAudit } from '#classic/data/stock/audits/ActiveAudit.ts'
import type { StartAuditRequest } from '#classic/data/stock/audits/PhysicalAuditService.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { auditTypes } from './auditLooks.ts'

export const SHOWN_MS = 4000

/** What was counted goes with it. */
export const askToCancel = (audit: ActiveAudit): Promise<true | undefined> =>
  askSure({
    title: 'Cancel Audit?',
    text: 'Are you sure you want to cancel this audit? All progress will be lost.',
    yes: 'Cancel Audit',
    no: 'Keep Auditing',
    danger: true,
    save: (saving) => audit.cancelAudit(saving),
    testId: 'audit-cancel-yes',
  })

/** True once it runs. */
export async function startAudit(app: App, request: StartAuditRequest): Promise<boolean> {
  const audit = app.get(ActiveAudit)
  if (audit.session && !(await askToCancel(audit))) return false
  const end = audit.unsureStart ? 'unknown' : await audit.startAudit(request)
  if (end === 'refused') SnackbarHelper.showError(audit.error ?? 'Failed to start audit', SHOWN_MS)
  const { unsureStart, startSaving } = audit
  if (unsureStart && startSaving) {
    await askSure({
      title: auditTypes[unsureStart.type].label,
      yes: 'Start Audit',
      no: 'Close',
      saving: startSaving,
      save: () => audit.startAudit(unsureStart),
      testId: 'audit-start-again',
    })
  }
  return audit.session !== undefined
}

/** The step that comes last asks whether the audit is done; the other one names what is left. */
export async function afterStep(audit: ActiveAudit, step: 'cash' | 'inventory'): Promise<boolean> {
  const isCash = step === 'cash'
  if (audit.stepsLeft.includes(isCash ? 'inventory' : 'cash')) {
    const left = isCash
      ? 'Cash audit submitted! Now complete inventory audit.'
      : 'Inventory audit submitted! Now complete cash audit.'
    SnackbarHelper.showSuccess(left, SHOWN_MS)
    return false
  }
  const isCompleted = await askSure({
    title: 'Complete Audit',
    text: isCash ? 'Cash count submitted successfully!' : 'Inventory verification submitted successfully!',
    reason: { label: 'Final notes (optional)', lines: 2, isOptional: true },
    yes: 'Complete Audit',
    no: isCash ? 'Add More Counts' : 'Continue Counting',
    save: (saving, notes) => audit.completeAudit(saving, notes),
    testId: 'audit-complete',
  })
  if (isCompleted) SnackbarHelper.showSuccess('Audit completed successfully!', SHOWN_MS)
  return isCompleted ?? false
}
