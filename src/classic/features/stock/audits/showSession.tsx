/*
 * Shows one audit's results in a sheet: when it began, then the cash figures and the stock
 * figures. Found gets the sheet's close from showSheet and hands it on to CancelLeft, which asks
 * ActiveAudit whether a cancel button belongs there. The cancelling itself goes through
 * askToCancel.
 */
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatWholeSignedRupees } from '#core/money/amountText.ts'
import { ActiveAudit } from '#data/stock/audits/ActiveAudit.ts'
import type { AuditSession } from '#data/stock/audits/AuditSession.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { auditTypes, signedRupees, varianceTone } from './auditLooks.ts'
import { askToCancel } from './startAudit.ts'
import { auditTexts } from './texts/index.ts'

/** What an audit has found, in short. The history tells all of it. */
export const showSession = (session: AuditSession): Promise<void> =>
  showSheet((close) => <Found session={session} close={close} />, { heights: [0.8], testId: 'audit-found' })

/**
 * Shared by Found and CancelLeft, so that the button can close the sheet around it.
 */
interface Props {
  session: AuditSession
  /** The sheet's own. */
  close: () => void
}

function Found({ session, close }: Props) {
  const t = useTexts(auditTexts)
  const dates = useDates()
  // Either part may be absent: an audit without an inventoryAudit gets no stock block at all,
  // rather than one with zeros.
  const { type, startedAt, cashAudit: cash, inventoryAudit: stock } = session
  return (
    <div className={shared.stack14}>
      <SheetHead title={t[auditTypes[type].label]} />
      <p className={shared.soft14}>{startedAt ? dates.date(startedAt, "MMMM d, yyyy 'at' h:mm a") : t.noDate}</p>
      {cash && (
        <div>
          <KeyValue isCut label={t.expectedCash} value={formatWholeSignedRupees(cash.expectedAmount)} />
          <KeyValue isCut label={t.actualCash} value={formatWholeSignedRupees(cash.actualAmount)} />
          <KeyValue isCut label={t.variance} value={signedRupees(cash.variance)} tone={varianceTone(cash.variance)} />
        </div>
      )}
      {stock && (
        <div>
          <KeyValue isCut label={t.itemsChecked} value={stock.itemsChecked} />
          <KeyValue isCut label={t.itemsWithVariance} value={stock.itemsWithVariance} />
        </div>
      )}
      <CancelLeft session={session} close={close} />
    </div>
  )
}

/** For one that the app didn't outlive. */
export function CancelLeft({ session, close }: Props) {
  const app = useApp()
  const t = useTexts(auditTexts)
  const audit = app.get(ActiveAudit)
  // The decision is made here, so Found can render this for any session and gets nothing where
  // none is left to cancel.
  if (!audit.isLeft(session)) return null
  // The session is named here, unlike in startAudit, which cancels without naming one. When the
  // question is turned down, askToCancel gives undefined, && stops before close() and the sheet
  // stays open.
  return (
    <CustomButton
      kind="outlined"
      danger
      label={t.cancelAudit}
      testId="audit-cancel-left"
      onTap={async () => (await askToCancel(app, audit, session)) && close()}
    />
  )
}
