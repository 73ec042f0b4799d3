/*
 * Shows everything about one audit in a sheet: its figures for cash and stock, the overall
 * difference, the notes and who did it. It works from the session it is given and loads nothing
 * itself. A part that the session lacks is left out, so a cash audit has no stock block and a
 * combined one can have both. Difference is exported for use outside the sheet, and the amounts
 * take their signs and colours from the helpers shared with the overview.
 */
import type { ReactNode } from 'react'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatWholeSignedRupees } from '#core/money/amountText.ts'
import { NIGHT_NOTES } from '#core/money/notes.ts'
import type { AuditSession } from '#data/stock/audits/AuditSession.ts'
import { difference, hasDifference, totalVariance } from '#data/stock/audits/auditFigures.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { WarningIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { StatusTag } from './AuditOverview.tsx'
import { auditTypes, beganAt, signedRupees, varianceTone } from './auditLooks.ts'
import styles from './audits.module.css'
import { CancelLeft } from './showSession.tsx'
import { auditTexts } from './texts/index.ts'

/** All that is known of one audit. */
export const showAuditDetails = (session: AuditSession): Promise<void> =>
  showSheet((close) => <Details session={session} close={close} />, { heights: [0.8], testId: 'audit-details' })

const Block = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className={styles.block}>
    <h3>{title}</h3>
    {children}
  </section>
)

/** What is too much or missing, of the cash and of the bottles together. */
export function Difference({ session }: { session: AuditSession }) {
  const t = useTexts(auditTexts)
  // The net of both parts, which chooses between the words for short and over. The amount is then
  // shown without its sign, because the word already tells the direction: -150 becomes "short"
  // with ₹150.
  const sum = totalVariance(session)
  // The net alone can't decide this, since a shortage of cash and an equal surplus of bottles add
  // up to 0. The strip still appears then, with the words for over and an amount of ₹0.
  if (!hasDifference(session)) return null
  return (
    <Strip tone="warn" icon={<WarningIcon />}>
      {t[sum < 0 ? 'short' : 'over'](formatWholeSignedRupees(Math.abs(sum)))}
    </Strip>
  )
}

/**
 * Lays out the blocks from top to bottom. In the stock block, products whose variance is 0 are
 * dropped, so the list names just those that differ, each with its counted and expected quantity.
 * The close function is passed on to CancelLeft, so that it can close the sheet.
 */
function Details({ session, close }: { session: AuditSession; close: () => void }) {
  const t = useTexts(auditTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const dates = useDates()
  const { type, status, cashAudit: cash, inventoryAudit: stock, notes, auditorName, shopName } = session
  const duration = durationOf(t, session)
  // The zeros stand in for a missing stock part so that this can be worked out before the check.
  // The result is used inside the stock block alone.
  const worth = difference(stock?.totalActualValue ?? 0, stock?.totalExpectedValue ?? 0)
  // Starts from the fixed list of notes, which gives the chips a steady order whatever the order
  // in the record. A face that has no count is taken as 0 and left out, so with two ₹500 notes and
  // no ₹200 notes there is a chip "₹500 x 2" and none for ₹200.
  const faces = cash ? NIGHT_NOTES.filter((face) => (cash.denominations[face] ?? 0) > 0) : []
  return (
    <div className={shared.stack14}>
      <SheetHead title={t[auditTypes[type].label]} beside={<StatusTag status={status} />} />
      <p className={shared.soft14}>{dates.date(beganAt(session), "MMMM d, yyyy 'at' h:mm a")}</p>
      {cash && (
        <Block title={t.cashAudit}>
          <KeyValue label={t.expected} value={formatWholeSignedRupees(cash.expectedAmount)} />
          <KeyValue label={t.actual} value={formatWholeSignedRupees(cash.actualAmount)} />
          <KeyValue label={t.variance} value={signedRupees(cash.variance)} tone={varianceTone(cash.variance)} />
          {faces.length > 0 && (
            <>
              <p className={shared.soft14}>{t.denominations}</p>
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
        <Block title={t.inventoryAudit}>
          <KeyValue label={t.itemsChecked} value={stock.itemsChecked} />
          <KeyValue
            label={t.itemsWithVariance}
            value={stock.itemsWithVariance}
            tone={stock.itemsWithVariance > 0 ? 'var(--orange-deep)' : undefined}
          />
          <KeyValue label={t.expectedValue} value={formatWholeSignedRupees(stock.totalExpectedValue)} />
          <KeyValue label={t.actualValue} value={formatWholeSignedRupees(stock.totalActualValue)} />
          <KeyValue label={t.valueDiff} value={signedRupees(worth)} tone={varianceTone(worth)} />
          {stock.items.flatMap(({ productId, productName, variance, actualQuantity, expectedQuantity }) =>
            variance === 0 ? (
              []
            ) : (
              <KeyValue
                key={productId}
                label={productName}
                value={t.countedOf(actualQuantity, expectedQuantity)}
                tone={varianceTone(variance)}
              />
            ),
          )}
        </Block>
      )}
      <Difference session={session} />
      {notes && (
        <Block title={older.notes}>
          <p>{notes}</p>
        </Block>
      )}
      <Block title={t.details}>
        {auditorName && <KeyValue label={t.conductedBy} value={auditorName} />}
        <KeyValue label={common.shop} value={shopName} />
        {duration && <KeyValue label={t.duration} value={duration} />}
      </Block>
      <CancelLeft session={session} close={close} />
    </div>
  )
}

/**
 * Words for how long the audit took, or undefined if it lacks a start or an end, in which case the
 * row is left out.
 */
function durationOf(t: TextsOf<typeof auditTexts>, { startedAt, completedAt }: AuditSession): string | undefined {
  if (!startedAt || !completedAt) return undefined
  // Rounded down at each step, so a minute counts once it is full: 59 seconds stay seconds, and
  // 119 seconds are 1 minute.
  const seconds = Math.floor((completedAt.getTime() - startedAt.getTime()) / 1000)
  const minutes = Math.floor(seconds / 60)
  // Hours take the full sixties and the rest stays as minutes: 3725 seconds are 62 minutes, shown
  // as 1 hour and 2 minutes.
  if (minutes >= 60) return t.hoursAndMinutes(Math.floor(minutes / 60), minutes % 60)
  return minutes >= 1 ? t.minutes(minutes) : t.seconds(seconds)
}
