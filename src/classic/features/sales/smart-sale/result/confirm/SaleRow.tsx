/*
 * Draws one card for each line of the sale, in two kinds that share Head and Figure. SaleRow
 * starts from a position in the register and gathers its figures from the reviewed rows and from
 * the edits kept under that position; its taps open sheets for the price and the leakage. AddedRow
 * starts from an item that already carries its figures and can be removed by its id. Neither keeps
 * state of its own, so a change made elsewhere shows as soon as the observed state changes.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { priceChangeNote } from '#classic/kit/goods/priceChangeNote.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { AmountFilledMark, PurchaseMissingNotice } from '#classic/kit/sales/SaleRowMarks.tsx'
import { kitTexts } from '#classic/kit/texts/index.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { AddedItem } from '#data/sales/smart-sale/AddedItem.ts'
import { isGuessed } from '#data/sales/smart-sale/rowRules.ts'
import { timesRate } from '#data/sales/smart-sale/saleMoney.ts'
import { listedRateOf, rateOf } from '#data/sales/smart-sale/soldRows.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { EditIcon, InfoIcon, RemoveIcon } from '#kit/icons.ts'
import { useIsStill } from '#kit/touch/StillRows.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ResultState } from '../ResultState.ts'
import { RowNotices, type RowProps } from '../rows/RowNotices.tsx'
import { Rescue, RowWarnings } from '../rows/RowStrips.tsx'
import { baseOpening, sameLabelHint, sizePriceText } from '../rows/rowFigures.ts'
import { editLeakage, editPrice } from '../sheets/rowSheets.tsx'
import { saleResultTexts } from '../texts/index.ts'
import styles from './confirm.module.css'

/** A row of the register as it will be booked, with its price and what was lost. */
export const SaleRow = observer(function SaleRow({ state, at, number }: RowProps & { number: number }) {
  // The position is the key to the quantities, leakage, prices, rescues and row ids alike, so it
  // must be the place in the register and not the number shown on the card.
  const t = useTexts(saleResultTexts)
  const { rate: rateLabel } = useTexts(olderTexts)
  // The age of a price change is measured against the server's clock, not the device's.
  const now = useApp().get(ServerClock).now()
  const row = state.rowOf(at)
  const { edits } = state
  // No entry means none sold or none lost, so both can be reckoned with and compared below.
  const [quantity, leaked] = [edits.quantities.get(at) ?? 0, edits.leakage.get(at) ?? 0]
  // The rate that will be booked and the one it is compared with. When they differ, the card is
  // marked as priced and a tag shows both.
  const [rate, listed] = [rateOf(state.reviewed, at), listedRateOf(state.reviewed, at)]
  // The close is opening plus receipt less quantity. With 10 open, 5 received and 18 sold it is
  // -3, and the figure is marked bad because 15 is less than 18.
  const opening = baseOpening(row)
  // A guessed row is pending until it is rescued, and that comes before the priced and leaked
  // marks, since data-state holds one value. The Rescue strip depends on the guess alone, so it
  // stays after the rescue.
  const isGuess = isGuessed(row)
  const twin = sameLabelHint(t, row, state.conflicting)
  // The defaults step in only for undefined: an unnamed change is put down to someone, and an
  // unknown earlier price counts as 0.
  const { lastMrpChangeAt, lastMrpChangeByName: by = t.someone, lastMrpChangePrevious: before = 0 } = row
  // The price in the note is the inventory's, or the row's own when there is none. A price edited
  // for this sale doesn't enter into it.
  const change = { by, at: lastMrpChangeAt, before, price: row.inventoryRate ?? row.rate }
  // useTexts is a hook, so this has to run on each render, whether or not a note comes of it. An
  // empty result leaves the strip out.
  const note = priceChangeNote(useTexts(kitTexts), change, { now, days: 7 })
  return (
    <article
      className={styles.row}
      data-state={
        isGuess && !edits.rescued.has(at) ? 'pending' : rate !== listed ? 'priced' : leaked ? 'leaked' : undefined
      }
      data-testid={`sale-${at}`}
    >
      <Head number={number} name={state.labelOf(at)} amount={timesRate(quantity, rate)}>
        {row.amountFilled && <AmountFilledMark />}
      </Head>
      <div className={styles.cells}>
        <Figure name={t.open}>{opening}</Figure>
        <Figure name={t.sale}>{quantity}</Figure>
        <Figure name={t.close} isBad={opening + row.receipt < quantity}>
          {opening + row.receipt - quantity}
        </Figure>
        <Tap
          className={styles.edit}
          data-on={edits.prices.has(at) || undefined}
          testId={`sale-${at}-rate`}
          onTap={() => editPrice(state, at)}
        >
          <small>{rateLabel}</small>
          <b>{formatExactRupees(rate)}</b>
          <EditIcon width={14} />
        </Tap>
        <Tap
          className={styles.edit}
          data-on={leaked > 0 || undefined}
          testId={`sale-${at}-leakage`}
          onTap={() => editLeakage(state, at)}
        >
          {leaked > 0 ? t.leaked(leaked) : t.addLeakage}
        </Tap>
      </div>
      <div className={styles.tags}>
        {rate !== listed && <Tag label={`MRP ${formatExactRupees(listed)} → ${formatExactRupees(rate)}`} />}
        {sizePriceText(row) && <Tag label={sizePriceText(row)} />}
      </div>
      {twin && <Strip tone="warn">{t.sameLabel(twin)}</Strip>}
      <RowNotices state={state} at={at} />
      {row.purchaseMissing && <PurchaseMissingNotice receipt={row.receipt} />}
      {note && (
        <Strip tone="guess" icon={<InfoIcon />}>
          {note}
        </Strip>
      )}
      {isGuess && <Rescue state={state} at={at} isLast />}
      <RowWarnings state={state} rowAt={at} rowId={edits.rowIds.get(at) ?? ''} onlyOpen />
    </article>
  )
})

interface AddedProps {
  state: ResultState
  item: AddedItem
  /**
   * Carries on from the register's rows: after 4 listed rows the first added one is 5.
   */
  number: number
}

/**
 * An added item has no place in the register, so its warnings are looked up by row id with an
 * undefined position.
 */
export const AddedRow = observer(function AddedRow({ state, item, number }: AddedProps) {
  const t = useTexts(saleResultTexts)
  const older = useTexts(olderTexts)
  const { remove } = useTexts(commonTexts)
  // Told by the StillRows around the list. Until the rows are still, the remove button has no
  // handler, so a tap can't take away a row that has just moved under the finger.
  const isStill = useIsStill()
  // Closing stock and amount are shown as the item holds them, where SaleRow works them out. The
  // id is what removal goes by, so it doesn't matter if other added rows have gone in the
  // meantime.
  const { client_row_id: id, brand_name, size, quantity, opening_stock, closing_stock, rate, amount } = item
  return (
    <article className={styles.row} data-state="added" data-testid="sale-added">
      <Head number={number} name={brand_name} amount={amount}>
        <IconButton
          label={remove}
          icon={<RemoveIcon width={22} />}
          tone="var(--error)"
          onTap={isStill ? () => state.edits.removeAdded(id) : undefined}
        />
      </Head>
      <div className={styles.cells}>
        <Figure name={t.open}>{opening_stock}</Figure>
        <Figure name={t.sale}>{quantity}</Figure>
        <Figure name={t.close} isBad={closing_stock < 0}>
          {closing_stock}
        </Figure>
        <Figure name={older.rate}>{formatExactRupees(rate)}</Figure>
        <Tag tone="good" label={[older.added, sizeLabel(size)].filter(Boolean).join(' · ')} />
      </div>
      <RowWarnings state={state} rowAt={undefined} rowId={id} />
    </article>
  )
})

const Head = ({
  number,
  name,
  amount,
  children,
}: {
  /**
   * The place in the list as shown, counted from 1.
   */
  number: number
  name: string
  /**
   * Plain rupees; the formatting is done here, so callers mustn't format it first.
   */
  amount: number
  children?: ReactNode
}) => (
  <header className={styles.head}>
    <span>{number}</span>
    <b>{name}</b>
    <strong>{formatExactRupees(amount)}</strong>
    {children}
  </header>
)

/**
 * React writes a false data attribute out as the text "false", which a bare attribute selector
 * would still match. Turning it into undefined leaves the attribute off.
 */
const Figure = ({ name, isBad, children }: { name: string; isBad?: boolean; children: ReactNode }) => (
  <span className={styles.figure} data-bad={isBad || undefined}>
    <small>{name}</small>
    <b>{children}</b>
  </span>
)
