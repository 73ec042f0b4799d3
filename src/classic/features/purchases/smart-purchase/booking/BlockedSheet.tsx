/*
 * Shows the rows that the server rejected, one card each, and resolves with the first answer he
 * gives. An answer names one row and says whether to keep it or to change it; the sheet itself
 * changes nothing in the row. As that answer closes the sheet, the remaining rows have to wait for
 * another try. Known warning codes get a text and a colour, unknown ones appear as they came.
 */
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { SmartPurchaseRejectedRow } from '#data/stock/smart-purchase/applyOutcome.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon, EditIcon, ForwardIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reviewTexts } from '../review/texts/index.ts'
import type { BlockedRow } from './Booking.ts'
import styles from './booking.module.css'
import { bookingTexts } from './texts/index.ts'

/** `keep`: it is right as it is. Else he wants to change the row. */
interface BlockedAnswer {
  readonly row: SmartPurchaseItem
  readonly keep: boolean
}

/** Rows that the server won't book before somebody has looked at them. */
export const showBlockedRows = (rows: readonly BlockedRow[]): Promise<BlockedAnswer | undefined> =>
  showSheet<BlockedAnswer>((close) => <BlockedSheet rows={rows} onAnswer={close} />, {
    heights: [0.4, 0.7, 0.95],
    start: 1,
    testId: 'purchase-blocked',
  })

/**
 * Spread into `Tag` as its colours. `plain` is for codes that `WARNINGS` doesn't have.
 */
const TONES = {
  bad: { ink: 'var(--red-deep)', fill: 'var(--red-wash)' },
  warn: { ink: 'var(--amber-deep)', fill: 'var(--warn-fill)' },
  plain: { ink: 'var(--ink-soft)', fill: 'var(--grey-wash)' },
} as const

/** Named like their texts. */
const WARNINGS = {
  duplicate_product: 'bad',
  zero_cost: 'bad',
  math_fail: 'warn',
  pack_size_violation: 'warn',
  cost_exceeds_mrp: 'warn',
  variant_mismatch: 'warn',
  quantity_disputed: 'warn',
  purcha_qty_mismatch: 'warn',
  purcha_skipped: 'bad',
} as const

/**
 * Checks own keys only: with `in`, a code such as `toString` would count as known and be looked up
 * among the texts. The type guard is what lets `t[code]` and `WARNINGS[code]` compile.
 */
const isWarning = (code: string): code is keyof typeof WARNINGS => Object.hasOwn(WARNINGS, code)

interface Answering {
  onAnswer: (answer: BlockedAnswer) => void
}

/**
 * Each card is keyed by the server's position, so two rejected rows in one list must not share a
 * position.
 */
function BlockedSheet({ rows, onAnswer }: Answering & { rows: readonly BlockedRow[] }) {
  const t = useTexts(bookingTexts)
  return (
    <div className={styles.sheet}>
      <SheetHead
        title={
          <span className={styles.heading}>
            <WarningIcon width={22} color="var(--red-deep)" />
            {t.blocked(rows.length)}
          </span>
        }
      />
      <p>{t.blockedExplained}</p>
      {rows.map((one) => (
        <BlockedCard key={one.rejected.position} {...one} onAnswer={onAnswer} />
      ))}
    </div>
  )
}

function BlockedCard({ rejected, row, number, twins, onAnswer }: BlockedRow & Answering) {
  const t = useTexts(bookingTexts)
  const { bottles, iHaveReviewed } = useTexts(reviewTexts)
  // The warnings may repeat a code. The tags are drawn from a `Set`, because the code is also
  // their React key.
  const { position, productName, unconfirmedWarnings, suggestedFix } = rejected
  // For a product that is there twice, the card names the other rows if it knows them, and the
  // button speaks of keeping both instead of having reviewed it.
  const isTwice = unconfirmedWarnings.includes('duplicate_product')
  // Only these two warnings are about numbers, so only they bring up the line with bottles, cost
  // and amount.
  const hasFigures = unconfirmedWarnings.some((code) => code === 'zero_cost' || code === 'math_fail')
  // Without a matching `row` there is nothing to change or to keep: `fix` is undefined, the title
  // is plain text, and both buttons are missing.
  const fix = row && (() => onAnswer({ row, keep: false }))
  // Shows `number`, not `rejected.position`: the server counts only the rows it was sent, so its
  // position can differ from the row's place on the screen.
  const title = (
    <>
      <span className={styles.position}>{number}</span>
      <b>{productName || t.unnamedRow}</b>
    </>
  )
  // Keeping is offered only if there is a warning to confirm. A row rejected without one can only
  // be changed.
  return (
    <Card look="older" pad={12} testId={`blocked-${position}`}>
      {fix ? (
        <Tap className={styles.title} onTap={fix}>
          {title}
          <ForwardIcon width={20} />
        </Tap>
      ) : (
        <p className={styles.title}>{title}</p>
      )}
      <div className={styles.warnings}>
        {[...new Set(unconfirmedWarnings)].map((code) => (
          <Tag
            key={code}
            label={isWarning(code) ? t[code] : code}
            {...TONES[isWarning(code) ? WARNINGS[code] : 'plain']}
          />
        ))}
      </div>
      {suggestedFix && <p>{suggestedFix}</p>}
      {isTwice && twins.length > 0 && (
        <p data-bad>{twins.length === 1 ? t.sameOnRow(twins.join()) : t.sameOnRows(twins.join(', '))}</p>
      )}
      {hasFigures && <p>{figuresOf(t, bottles, rejected)}</p>}
      {row && (
        <SideBySide>
          <CustomButton
            kind="outlined"
            icon={<EditIcon />}
            label={t.fixRow}
            testId={`blocked-${position}-fix`}
            onTap={fix}
          />
          {unconfirmedWarnings.length > 0 && (
            <CustomButton
              icon={<CheckIcon />}
              label={isTwice ? t.keepBoth : iHaveReviewed}
              testId={`blocked-${position}-keep`}
              onTap={() => onAnswer({ row, keep: true })}
            />
          )}
        </SideBySide>
      )}
    </Card>
  )
}

/**
 * Bottles and size are left out when they are 0, as not known. Cost and amount stay even at 0,
 * since a zero may be the very thing that is wrong. With 0 bottles and 750 ml the line is cost,
 * amount and "750ml".
 */
const figuresOf = (
  t: TextsOf<typeof bookingTexts>,
  bottlesText: (n: number) => string,
  { bottles, costPrice, amount, sizeMl }: SmartPurchaseRejectedRow,
): string =>
  [
    bottles > 0 && bottlesText(bottles),
    t.costWithin(formatExactRupees(costPrice)),
    t.amountWithin(formatExactRupees(amount)),
    sizeMl > 0 && `${sizeMl}ml`,
  ]
    .filter(Boolean)
    .join(' · ')
