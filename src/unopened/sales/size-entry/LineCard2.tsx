/*
 * Shows one product with its price and stock, and lets the user set how many bottles were sold.
 * The count isn't kept here: it comes from the shared state, and both the stepper and the number
 * dialog write it back by state.type, after which the observer draws the line anew. The amount and
 * what will be left are worked out from it on each render.
 */
import { observer } from 'mobx-react-lite'
import { BvStepper } from '#classic/kit/controls/NumberStepper.tsx'
import { askNumber } from '#classic/kit/forms/askNumber.tsx'
import { BvBrandName } from '#classic/kit/names/BvBrandName.tsx'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { priceOf } from '#data/stock/products/prices.ts'
import { readSize } from '#data/stock/stock/bottleSize.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import type { SizeEntryState } from './SizeEntryState.ts'
import styles from './sizeEntry.module.css'
import { sizeEntryTexts } from './texts/index.ts'

/**
 * With this many left or fewer, the remainder is marked.
 */
const FEW = 9

/** One brand of the open size, and how many bottles of it were sold. */
export const LineCard2 = observer(function LineCard2({ state, product }: { state: SizeEntryState; product: Product }) {
  const t = useTexts(sizeEntryTexts)
  const { id, displayName, name, boldStart, boldLength, size } = product
  const [bottles, stock, price] = [state.bottlesOf(id), state.stockOf(product), priceOf(product)]
  // Never below zero: 12 bottles against a stock of 10 leave 0, not -2.
  const left = Math.max(0, stock - bottles)
  // An empty display name falls back to the name as well.
  const called = displayName || name
  // Without an answer the count stays as it was. A typed 2.5 becomes 0 and isn't rounded, so it
  // has to be entered again.
  const ask = async () => {
    const asked = { title: t.bottlesOf(called), hint: t.atMost(stock) }
    const typed = await askNumber({ ...asked, value: bottles, most: stock, testId: 'bottles' })
    // A part of a bottle is no number of bottles.
    if (typed !== undefined) state.type(id, Number.isInteger(typed) ? typed : 0)
  }
  const rupees = (amount: number) => formatExactRupees(amount)
  // Marked as few only once something was entered: 12 sold of 20 leave 8 and are marked, 10 sold
  // leave 10 and aren't, nor is a stock of 5 with nothing sold.
  const look = stock === 0 ? 'none' : bottles > 0 && left <= FEW ? 'few' : undefined
  // While the state is locked, the least and the most are both the present count, so the stepper
  // can't move, and without onTapValue the number can't be typed either.
  return (
    <BvCard pad={16} gap="0 0 8px" testId={`size-line-${id}`}>
      <div className={styles.head}>
        <span>
          <BvBrandName
            name={called}
            boldStart={boldStart}
            boldLength={boldLength}
            // A can stands beside the bottle of its size.
            suffix={readSize(size).pack && ` · ${size}`}
            fontSize={13}
          />
          <small data-look={stock === 0 ? 'none' : undefined}>{t.inStock(rupees(price), stock)}</small>
        </span>
        {bottles > 0 && <b>{rupees(price * bottles)}</b>}
      </div>
      <BvStepper
        value={bottles}
        min={state.locked ? bottles : 0}
        max={state.locked ? bottles : stock}
        size={44}
        onChange={(value) => state.type(id, value)}
        {...(!state.locked && { onTapValue: ask })}
        testId={`size-qty-${id}`}
      />
      <small className={styles.left} data-look={look}>
        {stock > 0 ? t.willBeLeft(left) : t.noStock}
      </small>
    </BvCard>
  )
})
