/*
 * Shows the rows that were read as a virtual list, with the reading's summary before them and the
 * totals and a note after them. The rows are given as positions in result.extractedItems, and each
 * RowCard gets its position and the shared state. On opening, the list scrolls to the row in
 * state.toFix, if there is one among those shown. Totals adds the items added by hand to the
 * figures of the shown rows.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { Virtualizer, type VirtualizerHandle } from 'virtua'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { formatExactRupees } from '#core/money/rupees.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { BulbIcon, InfoIcon } from '#kit/icons.ts'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { TotalCard } from '#kit/layout/TotalCard.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import type { ResultState } from '../ResultState.ts'
import { saleResultTexts } from '../texts/index.ts'
import { ReadingSummary } from './ReadingSummary.tsx'
import { RowCard } from './RowCard.tsx'
import styles from './rows.module.css'

/**
 * A first guess at an entry's height, used by the virtualizer until the entry has been measured.
 */
const CARD_PX = 260

/** The rows of the chosen size, after what is to be known about the reading as a whole. */
export const ItemsStep = observer(function ItemsStep({ state }: { state: ResultState }) {
  const t = useTexts(saleResultTexts)
  const { shown } = state
  // With 12 rows read and 9 shown, 3 are hidden, and a strip says so above the cards.
  const hidden = state.result.extractedItems.length - shown.length
  const list = useRef<VirtualizerHandle>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: once
  useEffect(() => {
    // toFix is a position in the reading, while scrolling needs the place among the shown rows. A
    // row that isn't shown gives -1, and the list stays where it is.
    const place = state.toFix === undefined ? -1 : shown.indexOf(state.toFix)
    // Skips the entries before the cards: the summary, and the strip when rows are hidden. The
    // card at place 4 is therefore entry 5, or 6 with the strip. Another entry put above the cards
    // has to be counted here too.
    if (place >= 0) list.current?.scrollToIndex(place + (hidden > 0 ? 2 : 1), { align: 'center' })
  }, [])
  return (
    <div className={styles.scroll}>
      <Virtualizer ref={list} item={TappableRow} itemSize={CARD_PX}>
        <div className={styles.entry}>
          <ReadingSummary state={state} />
        </div>
        {hidden > 0 && (
          <div className={styles.entry}>
            <Strip tone="warn" icon={<InfoIcon />}>
              {t.hiddenItems(hidden, state.size)}
            </Strip>
          </div>
        )}
        {shown.map((at) => (
          <div key={at} className={styles.entry}>
            <RowCard state={state} at={at} />
          </div>
        ))}
        <div className={styles.entry}>
          <Totals state={state} />
        </div>
        <div className={styles.entry}>
          <CustomTextField
            label={t.note}
            hint={t.noteHint}
            lines={3}
            value={state.payment.notes}
            onChange={(notes) => state.pay({ notes })}
          />
        </div>
      </Virtualizer>
    </div>
  )
})

const Totals = observer(function Totals({ state }: { state: ResultState }) {
  const t = useTexts(saleResultTexts)
  const { shown, sold, edits, result } = state
  // An opening stock that wasn't read counts as 0.
  const read = shown.reduce((sum, at) => sum + (result.extractedItems[at]!.openingStock ?? 0), 0)
  // Carries on from the sum of the read rows, so items added by hand are in the opening figure as
  // well.
  const open = edits.added.reduce((sum, { opening_stock }) => sum + opening_stock, read)
  // The close is the opening less this: 40 open and 45 sold give -5, shown in the error colour. At
  // 0, with rows on show, the hint to enter quantities appears.
  const sale = bottlesOf(sold)
  return (
    <TotalCard label={t.grandTotal} amount={formatExactRupees(state.total)} testId="items-total">
      <div className={styles.figures}>
        <Stat as="inline" label={t.items} value={`${sold.length}`} />
        <Stat as="inline" label={t.open} value={`${open}`} />
        <Stat as="inline" label={t.sale} value={`${sale}`} />
        <Stat as="inline" label={t.close} value={`${open - sale}`} tone={sale > open ? 'var(--error)' : undefined} />
      </div>
      {sale === 0 && shown.length > 0 && (
        <Strip tone="warn" icon={<BulbIcon />}>
          {t.tapToEnter}
        </Strip>
      )}
    </TotalCard>
  )
})
