import type { AuditSession } from '#classic/data/stock/audits/AuditSession.ts'
import { formatDate } from '#core/time/dateText.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { auditTypes, rupeesOf, signedRupees, varianceTone } from './auditLooks.ts'
import styles from './audits.module.css'

/** What an audit has found, in short. The history tells all of it. */
export const showSession = (session: AuditSession): Promise<void> =>
  showSheet(() => <Found session={session} />, { look: 'older', heights: [0.8], testId: 'audit-found' })

function Found({ session }: { session: AuditSession }) {
  const { type, startedAt, cashAudit: cash, inventoryAudit: stock } = session
  return (
    <div className={styles.found}>
      <SheetHead title={auditTypes[type].label} />
      <p className={styles.soft}>
        {startedAt ? formatDate(startedAt, "MMMM d, yyyy 'at' h:mm a") : 'Date not available'}
      </p>
      {cash && (
        <div>
          <KeyValue isCut label="Expected Cash" value={rupeesOf(cash.expectedAmount)} />
          <KeyValue isCut label="Actual Cash" value={rupeesOf(cash.actualAmount)} />
          <KeyValue isCut label="Variance" value={signedRupees(cash.variance)} tone={varianceTone(cash.variance)} />
        </div>
      )}
      {stock && (
        <div>
          <KeyValue isCut label="Items Checked" value={stock.itemsChecked} />
          <KeyValue isCut label="Items with Variance" value={stock.itemsWithVariance} />
        </div>
      )}
    </div>
  )
}
