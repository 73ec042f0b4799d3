import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { hasOpenDoubt, needsVerification } from '#classic/data/sales/sales/SalesSummaryItem.ts'
import type { SmartSaleValidation } from '#classic/data/sales/smart-sale/SmartSaleResult.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckCircleIcon, LessIcon, NotesIcon, OpenIcon, SparkleIcon, VisibleIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import type { SalesSummaryState } from '../SalesSummaryState.ts'
import styles from '../summary.module.css'

const MOST_LETTERS = 2000

/** What is to be known before the rows. */
export const SummaryHead = observer(function SummaryHead({ state }: { state: SalesSummaryState }) {
  const { read } = state.summary
  return (
    <div className={styles.head}>
      {state.hasEarlierSale && (
        <Strip tone="warn" icon={<WarningIcon aria-hidden="true" />} testId="summary-earlier">
          Your earlier sale of this day is saved. Submit this one only if it is another sale.
        </Strip>
      )}
      {state.isUnsaved && (
        <Strip tone="warn" icon={<WarningIcon aria-hidden="true" />} testId="summary-unsaved">
          Changes here are not saved.
          {state.sharedRecordId && ' To change this sale, tap “Edit Sale & Re-submit”.'}
        </Strip>
      )}
      {read && <Extraction state={state} />}
      {read?.validation && <Checks state={state} validation={read.validation} />}
      {read && read.skipped.length > 0 && <Skipped state={state} />}
      {!state.isStored && (
        <CustomTextField
          label="Remark (optional)"
          hint="Anything to flag for the manager? (saved with this sale)"
          icon={<NotesIcon width={20} height={20} aria-hidden="true" />}
          lines={3}
          maxLength={MOST_LETTERS}
          value={state.remark}
          testId="summary-remark"
          onChange={state.write}
        />
      )}
    </div>
  )
})

const Extraction = observer(function Extraction({ state }: { state: SalesSummaryState }) {
  const { items, quantity, summary } = state
  const { seconds, skipped = [] } = summary.read ?? {}
  const toVerify = items.filter(needsVerification).length
  return (
    <Card pad={12} fill="var(--accent-wash)" testId="summary-extraction">
      <p className={styles.found}>
        <SparkleIcon width={18} height={18} aria-hidden="true" />
        AI detected {items.length} products · {quantity} btl
      </p>
      <div className={styles.pills}>
        <Tag tone="good" label={`${items.length} matched`} />
        {skipped.length > 0 && <Tag tone="bad" ink="var(--red-deep)" label={`${skipped.length} missed`} />}
        {summary.size && <Tag tone="good" label={`${summary.kind} · ${summary.size}`} />}
        {seconds !== undefined && <Tag ink="var(--ink-soft)" label={`${seconds.toFixed(1)}s · Tivra AI`} />}
      </div>
      {toVerify > 0 && (
        <div className={styles.pills}>
          <Strip tone="warn" icon={<WarningIcon aria-hidden="true" />}>
            {toVerify} {toVerify === 1 ? 'row needs' : 'rows need'} verification — open "View AI extraction" to find
            amber cells
          </Strip>
        </div>
      )}
    </Card>
  )
})

interface ChecksProps {
  state: SalesSummaryState
  validation: SmartSaleValidation
}

/** The figures are the server's: they don't follow what is corrected here. */
const Checks = observer(function Checks({ state, validation }: ChecksProps) {
  const { issues, totalSaleComputed, totalSaleWritten, totalAmountComputed, totalAmountWritten } = validation
  const general = issues.filter(({ serial, autoFixed }) => serial === 0 && !autoFixed)
  const open = state.items.filter(hasOpenDoubt).length + general.length
  const fixed = issues.filter(({ autoFixed }) => autoFixed).length
  const sold = `Total sold (from rows): ${totalSaleComputed}`
  const written = totalSaleWritten === undefined ? '' : `   ·   sheet says ${totalSaleWritten}`
  const amount = `   ·   Amount ₹${Math.round(totalAmountComputed)}`
  const ofSheet = totalAmountWritten === undefined ? '' : ` (sheet ₹${Math.round(totalAmountWritten)})`
  return (
    <Strip
      tone={open ? 'warn' : 'good'}
      icon={open ? <VisibleIcon aria-hidden="true" /> : <CheckCircleIcon aria-hidden="true" />}
      testId="summary-checks"
    >
      {open ? `${open} to verify — tap the eye on a row to fix it` : 'All checks passed'}
      {fixed > 0 && <small>{fixed} auto-fixed</small>}
      <small>{sold + written + amount + ofSheet}</small>
      {general.map(({ message }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two may say the same
        <small key={at}>⚠ {message}</small>
      ))}
    </Strip>
  )
})

/** Rows for which the shop has no product: they aren't booked. */
function Skipped({ state }: { state: SalesSummaryState }) {
  const [isOpen, setOpen] = useState(false)
  const skipped = state.summary.read?.skipped ?? []
  const Arrow = isOpen ? LessIcon : OpenIcon
  return (
    <Strip
      tone="warn"
      icon={<WarningIcon aria-hidden="true" />}
      testId="summary-skipped"
      onTap={() => setOpen(!isOpen)}
    >
      {skipped.length} item{skipped.length > 1 && 's'} could not be matched and were skipped
      <Arrow width={18} height={18} style={{ display: 'inline' }} aria-hidden="true" />
      {isOpen && (
        <span className={styles.skipped}>
          {skipped.map(({ name, quantity, rate }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a name may come twice
            <small key={at}>
              "{name}" {quantity > 0 && `Qty: ${quantity}`} {rate > 0 && `₹${Math.round(rate)}`}
            </small>
          ))}
        </span>
      )}
    </Strip>
  )
}
