import type { ReactNode } from 'react'
import type { AuditSession } from '#classic/data/stock/audits/AuditSession.ts'
import { NIGHT_NOTES } from '#core/money/notes.ts'
import { formatDate } from '#core/time/dateText.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { StatusTag } from './AuditOverview.tsx'
import { auditTypes, beganAt, rupeesOf, signedRupees, varianceTone } from './auditLooks.ts'
import styles from './audits.module.css'

/** All that is known of one audit. */
export const showAuditDetails = (session: AuditSession): Promise<void> =>
  showSheet(() => <Details session={session} />, { look: 'older', heights: [0.8], testId: 'audit-details' })

const Block = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className={styles.block}>
    <h3>{title}</h3>
    {children}
  </section>
)

function Details({ session }: { session: AuditSession }) {
  const { type, status, cashAudit: cash, inventoryAudit: stock, notes, auditorName, shopName } = session
  const duration = durationOf(session)
  const faces = cash ? NIGHT_NOTES.filter((face) => (cash.denominations[face] ?? 0) > 0) : []
  return (
    <div className={styles.found}>
      <SheetHead title={auditTypes[type].label} beside={<StatusTag status={status} />} />
      <p className={styles.soft}>{formatDate(beganAt(session), "MMMM d, yyyy 'at' h:mm a")}</p>
      {cash && (
        <Block title="Cash Audit">
          <KeyValue label="Expected" value={rupeesOf(cash.expectedAmount)} />
          <KeyValue label="Actual" value={rupeesOf(cash.actualAmount)} />
          <KeyValue label="Variance" value={signedRupees(cash.variance)} tone={varianceTone(cash.variance)} />
          {faces.length > 0 && (
            <>
              <p className={styles.soft}>Denominations</p>
              <p className={styles.chips}>
                {faces.map((face) => (
                  <Tag
                    key={face}
                    label={`₹${face} x ${cash.denominations[face]}`}
                    ink="var(--ink)"
                    fill="var(--container)"
                  />
                ))}
              </p>
            </>
          )}
        </Block>
      )}
      {stock && (
        <Block title="Inventory Audit">
          <KeyValue label="Items Checked" value={stock.itemsChecked} />
          <KeyValue
            label="Items with Variance"
            value={stock.itemsWithVariance}
            tone={stock.itemsWithVariance > 0 ? 'var(--orange-deep)' : undefined}
          />
          <KeyValue label="Expected Value" value={rupeesOf(stock.totalExpectedValue)} />
          <KeyValue label="Actual Value" value={rupeesOf(stock.totalActualValue)} />
        </Block>
      )}
      {notes && (
        <Block title="Notes">
          <p>{notes}</p>
        </Block>
      )}
      <Block title="Audit Details">
        {auditorName && <KeyValue label="Conducted By" value={auditorName} />}
        <KeyValue label="Shop" value={shopName} />
        {duration && <KeyValue label="Duration" value={duration} />}
      </Block>
    </div>
  )
}

function durationOf({ startedAt, completedAt }: AuditSession): string | undefined {
  if (!startedAt || !completedAt) return undefined
  const seconds = Math.floor((completedAt.getTime() - startedAt.getTime()) / 1000)
  const minutes = Math.floor(seconds / 60)
  if (minutes >= 60) return `${Math.floor(minutes / 60)}h ${minutes % 60}m`
  return minutes >= 1 ? `${minutes}m` : `${seconds}s`
}
