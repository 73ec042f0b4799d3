/*
 * Lays a row out in the columns of a register and lets the user correct the number sold. Closing
 * stock and amount are calculated anew from the current count, so they follow as the user types. A
 * cell that disagrees with the books gets a tone, which also makes it tappable, and the tap shows
 * both figures with their difference. The editor at the end writes through state.count and keeps
 * just the raw typed text to itself.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { NumberStepper } from '#classic/kit/controls/NumberStepper.tsx'
import { AmountFilledMark } from '#classic/kit/sales/SaleRowMarks.tsx'
import { tell } from '#classic/kit/stack/tell.tsx'
import { formatExactRupees } from '#core/money/rupees.ts'
import { timesRate } from '#data/sales/smart-sale/saleMoney.ts'
import { rateOf } from '#data/sales/smart-sale/soldRows.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { WarningIcon } from '#kit/icons.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { saleResultTexts } from '../texts/index.ts'
import type { RowProps } from './RowNotices.tsx'
import { baseOpening, hasAmountMismatch, hasRateMismatch, signed } from './rowFigures.ts'
import styles from './rows.module.css'

/** The row as it stands in the register. What differs from the shop's books explains itself at a tap. */
export const RowCells = observer(function RowCells({ state, at }: RowProps) {
  const t = useTexts(saleResultTexts)
  const { rate: rateLabel } = useTexts(olderTexts)
  const row = state.rowOf(at)
  const sale = state.edits.quantities.get(at) ?? 0
  // The rate in force for the reviewed sale, which is what the cell shows. The explanation behind
  // the tap compares row.rate with the inventory rate instead.
  const rate = rateOf(state.reviewed, at)
  const amount = timesRate(sale, rate)
  // dbStock gets no default, because undefined means that the books have no figure, which is not
  // the same as a stock of 0.
  const { dbStock, openingStock = 0, receipt, inventoryRate = 0 } = row
  // Starts from the books where they have a figure: 12 in the books, 10 on the page and 6 received
  // make 18, not 16.
  const total = baseOpening(row) + receipt
  // Page less ours, so a positive difference means that the page says more.
  const [rateOff, amountOff] = [row.rate - inventoryRate, row.amount - amount]
  return (
    <div className={styles.cells}>
      <Cell
        name={t.open}
        value={openingStock}
        below={dbStock !== undefined && dbStock !== openingStock && t.systemStock(dbStock)}
        tone={dbStock !== undefined && dbStock !== openingStock ? 'bad' : undefined}
        onTap={() =>
          differs(t, t.stockDiffers, t.inSystem(`${dbStock}`), `${openingStock}`, signed(openingStock - (dbStock ?? 0)))
        }
      />
      <Cell name={t.received} value={receipt} />
      <Cell name={t.totalStock} value={total} />
      <Cell name={t.close} value={total - sale} tone={total - sale < 0 ? 'bad' : undefined} />
      <Cell
        name={rateLabel}
        value={formatExactRupees(rate)}
        tone={hasRateMismatch(row) ? 'warn' : undefined}
        onTap={() =>
          differs(
            t,
            t.rateDiffers,
            t.inSystem(formatExactRupees(inventoryRate)),
            formatExactRupees(row.rate),
            difference(rateOff),
          )
        }
      />
      <Cell
        name={t.amount}
        value={
          <>
            <span data-testid={`row-${at}-amount`}>{formatExactRupees(amount)}</span>
            {row.amountFilled && <AmountFilledMark />}
          </>
        }
        tone={hasAmountMismatch(row) ? 'bad' : undefined}
        onTap={() =>
          differs(
            t,
            t.amountDiffers,
            t.calculated(formatExactRupees(amount)),
            formatExactRupees(row.amount),
            difference(amountOff),
          )
        }
      />
      <SaleEditor state={state} at={at} />
    </div>
  )
})

/**
 * Adds the plus sign to a positive amount; a difference of 0 gets none. Counts of bottles go
 * through signed instead, as they aren't rupees.
 */
const difference = (off: number) => `${off > 0 ? '+' : ''}${formatExactRupees(off)}`

/**
 * Three lines in a fixed order: our figure, the one on the image, the difference. All arrive as
 * finished text, since bottles and rupees are formatted differently.
 */
const differs = (t: TextsOf<typeof saleResultTexts>, title: string, ours: string, image: string, off: string) =>
  tell(title, `${ours}\n${t.onImage(image)}\n${t.difference(off)}`, {
    icon: <WarningIcon width={20} />,
  })

interface CellProps {
  name: string
  value: ReactNode
  /**
   * Accepts false so that a caller can write a condition followed by && and the text.
   */
  below?: string | false
  /** Only a cell with a tone can be tapped. */
  tone?: 'bad' | 'warn' | undefined
  /**
   * Ignored while the cell has no tone; callers may pass it regardless and needn't repeat the
   * condition.
   */
  onTap?: () => unknown
}

function Cell({ name, value, below, tone, onTap }: CellProps) {
  // Built once, so that the tappable and the plain cell can't come to differ in content.
  const content = (
    <>
      <span>{name}</span>
      <b>{value}</b>
      {below && <i>{below}</i>}
    </>
  )
  return tone && onTap ? (
    <Tap className={styles.cell} data-tone={tone} data-reach haptic="light" onTap={onTap}>
      {content}
    </Tap>
  ) : (
    <div className={styles.cell} data-tone={tone}>
      {content}
    </div>
  )
}

/**
 * Limits typing to 99999; the plus and minus buttons don't pass through this limit.
 */
const MOST_DIGITS = 5

/** How many were sold: what one is here for. */
const SaleEditor = observer(function SaleEditor({ state, at }: RowProps) {
  const t = useTexts(saleResultTexts)
  const sale = state.edits.quantities.get(at) ?? 0
  // An emptied field is 0 bottles, and stays empty while the next digits are typed.
  const [typed, setTyped] = useState<string>()
  const set = (quantity: number) => state.count(at, quantity)
  return (
    <div className={styles.sale}>
      <span>{t.sale}</span>
      <NumberStepper
        label={t.sale}
        value={sale}
        typed={typed !== undefined && Number(typed) === sale ? typed : `${sale}`}
        minusLabel={t.less}
        plusLabel={t.more}
        testId={`row-${at}-sale`}
        onLongMinus={() => set(0)}
        onChange={(quantity) => {
          // Forgets the typed text, so that after a step the field shows the count in its normal
          // form.
          setTyped(undefined)
          set(quantity)
        }}
        onType={(digits) => {
          // Cut before it is both kept and counted; otherwise the text and the number could
          // disagree.
          const text = digits.slice(0, MOST_DIGITS)
          // The raw text is shown as long as its number equals the count: "07" stays while 7 are
          // sold, but gives way as soon as the count becomes 8 by another route.
          setTyped(text)
          // Number('') is 0, which is how an emptied field becomes a count of 0.
          set(Number(text))
        }}
      />
    </div>
  )
})
