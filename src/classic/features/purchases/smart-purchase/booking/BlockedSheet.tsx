import type { SmartPurchaseRejectedRow } from '#classic/data/purchases/smart-purchase/applyOutcome.ts'
import type { SmartPurchaseItem } from '#classic/data/purchases/smart-purchase/SmartPurchaseItem.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon, EditIcon, ForwardIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import type { BlockedRow } from './Booking.ts'
import styles from './booking.module.css'

/** `keep`: its product is meant to stand on several rows. Else he wants to change the row. */
interface BlockedAnswer {
  readonly row: SmartPurchaseItem
  readonly keep: boolean
}

/** Rows that the server won't book before somebody has looked at them. */
export const showBlockedRows = (rows: readonly BlockedRow[]): Promise<BlockedAnswer | undefined> =>
  showSheet<BlockedAnswer>((close) => <BlockedSheet rows={rows} onAnswer={close} />, {
    look: 'older',
    heights: [0.4, 0.7, 0.95],
    start: 1,
    testId: 'purchase-blocked',
  })

const TONES = {
  bad: { ink: 'var(--red-deep)', fill: 'var(--red-wash)' },
  warn: { ink: 'var(--amber-deep)', fill: 'var(--warn-fill)' },
  plain: { ink: 'var(--ink-soft)', fill: 'var(--grey-wash)' },
} as const

const WARNINGS: Readonly<Record<string, readonly [label: string, tone: keyof typeof TONES]>> = {
  duplicate_product: ['Duplicate product', 'bad'],
  zero_cost: ['Cost price is ₹0', 'bad'],
  math_fail: ['Qty × cost ≠ amount', 'warn'],
  pack_size_violation: ['Cases × per-case ≠ bottles', 'warn'],
  cost_exceeds_mrp: ['Cost > master MRP', 'warn'],
  variant_mismatch: ['Variant mismatch', 'warn'],
  quantity_disputed: ['Quantity disputed', 'warn'],
  purcha_qty_mismatch: ['Purcha qty mismatch', 'warn'],
  purcha_skipped: ['Purcha skipped', 'bad'],
}

interface Answering {
  onAnswer: (answer: BlockedAnswer) => void
}

function BlockedSheet({ rows, onAnswer }: Answering & { rows: readonly BlockedRow[] }) {
  return (
    <div className={styles.sheet}>
      <SheetHead
        title={
          <span className={styles.heading}>
            <WarningIcon width={22} height={22} color="var(--red-deep)" aria-hidden="true" />
            Submit blocked — {rows.length} row{rows.length === 1 ? '' : 's'} need attention
          </span>
        }
      />
      <p>Tap a row to scroll to it and edit. Confirm chips for warnings you accept, then Submit again.</p>
      {rows.map((one) => (
        <BlockedCard key={one.rejected.position} {...one} onAnswer={onAnswer} />
      ))}
    </div>
  )
}

function BlockedCard({ rejected, row, number, twins, onAnswer }: BlockedRow & Answering) {
  const { position, productName, unconfirmedWarnings, suggestedFix } = rejected
  const isTwice = unconfirmedWarnings.includes('duplicate_product')
  const hasFigures = unconfirmedWarnings.some((code) => code === 'zero_cost' || code === 'math_fail')
  const fix = row && (() => onAnswer({ row, keep: false }))
  const title = (
    <>
      <span className={styles.position}>{number}</span>
      <b>{productName}</b>
    </>
  )
  return (
    <Card look="older" pad={12} testId={`blocked-${position}`}>
      {fix ? (
        <Tap className={styles.title} onTap={fix}>
          {title}
          <ForwardIcon width={20} height={20} aria-hidden="true" />
        </Tap>
      ) : (
        <p className={styles.title}>{title}</p>
      )}
      <div className={styles.warnings}>
        {unconfirmedWarnings.map((code) => {
          const [label, tone] = WARNINGS[code] ?? [code, 'plain']
          return <Tag key={code} label={label} {...TONES[tone]} />
        })}
      </div>
      {suggestedFix && <p>{suggestedFix}</p>}
      {isTwice && twins.length > 0 && (
        <p data-bad>
          Same product on row{twins.length === 1 ? '' : 's'} {twins.join(', ')}
        </p>
      )}
      {hasFigures && <p>{figuresOf(rejected)}</p>}
      {row && (
        <SideBySide>
          <Button
            look="older"
            kind="outlined"
            icon={<EditIcon aria-hidden="true" />}
            label="Fix this row"
            testId={`blocked-${position}-fix`}
            onTap={fix}
          />
          {isTwice && (
            <Button
              look="older"
              icon={<CheckIcon aria-hidden="true" />}
              label="Keep both"
              testId={`blocked-${position}-keep`}
              onTap={() => onAnswer({ row, keep: true })}
            />
          )}
        </SideBySide>
      )}
    </Card>
  )
}

const figuresOf = ({ bottles, costPrice, amount, sizeMl }: SmartPurchaseRejectedRow): string =>
  [
    bottles > 0 && `${bottles} btl`,
    `cost ${formatWholeRupees(costPrice)}`,
    `amount ${formatWholeRupees(amount)}`,
    sizeMl > 0 && `${sizeMl}ml`,
  ]
    .filter(Boolean)
    .join(' · ')
