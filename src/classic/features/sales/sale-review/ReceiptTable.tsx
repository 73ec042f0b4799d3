/*
 * Draws a sale as a receipt, with beer in one section and spirits in another, split by size. The
 * rows are cut into blocks of ten, and a counter that grows with each animation frame decides
 * which blocks are filled. Until then a block only holds its height. The sums are taken from the
 * full lists, so they are right before all rows are there. Rows with a known insight can be
 * tapped.
 */
import { memo, type ReactNode, useEffect, useMemo, useState } from 'react'
import { formatRupees, formatWholeRupees, sumRupees } from '#core/money/rupees.ts'
import { hasIssues, type ItemInsight } from '#data/sales/sale-entry/AIValidationResult.ts'
import { stockOfRows } from '#data/sales/sale-entry/stockOfRows.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { withoutSize } from '#data/stock/stock/bottleSize.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { BeerIcon, GlassIcon } from '#kit/icons.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './receipt.module.css'
import {
  formatPriceCompact,
  formatTotalCompact,
  type ReceiptItem,
  type ReceiptSale,
  type SizeGroup,
  sectionsOf,
} from './receiptRows.ts'
import { saleReviewTexts } from './texts/index.ts'

export interface ReceiptTableProps {
  sale: ReceiptSale
  /** What the comparison with the page says of single products. */
  insights?: readonly ItemInsight[]
  /** Called with what is known of the row's product. */
  onInsight?: (insight: ItemInsight) => unknown
}

/** So many rows come with each picture: hundreds at once would hold the page. */
const STEP = 10
/**
 * Pixels assumed for a row that isn't drawn yet. Ten rows reserve 300; if this strays far from the
 * style sheet, the page jumps as blocks fill in.
 */
const ROW_HEIGHT = 30
const rupees = (amount: number) => formatRupees(amount, { paise: 'upToTwo' })

/** A sale laid out like a shop's receipt, for a phone's width. */
export default function ReceiptTable({ sale, insights, onInsight }: ReceiptTableProps) {
  const t = useTexts(saleReviewTexts)
  const { product, total, subtotal } = useTexts(olderTexts)
  // Depends on the identity of `sale.items`. A new array on each render would make new blocks, and
  // the memo on `Rows` would no longer spare any drawing.
  const { beer, spirits } = useMemo(() => inBlocks(sectionsOf(sale.items)), [sale.items])
  const shown = useSteps(sale.items.length)
  // Without insights the map is empty. If a product has several, the last one wins.
  const known = useMemo(() => new Map(insights?.map((one) => [one.productId, one])), [insights])
  // A block is filled once the counter has passed the rows above it: with 20 shown, the block with
  // 10 above is filled and the one with 20 above still waits.
  const rowsOf = (blocks: readonly Block[]) =>
    blocks.map((block) => (
      <Rows key={block.first} block={block} isShown={block.above < shown} known={known} onInsight={onInsight} />
    ))
  return (
    <div className={styles.table}>
      <p className={`${styles.row} ${styles.columns}`}>
        <span>{product}</span>
        <span className={styles.open}>{t.openColumn}</span>
        <span>{t.bottlesColumn}</span>
        <span>{t.price}</span>
        <span>{total}</span>
        <span className={styles.close}>{t.closeColumn}</span>
      </p>
      {beer.items.length > 0 && (
        <Section title={t.beerSection} icon={<BeerIcon width={18} />} items={beer.items}>
          {rowsOf(beer.blocks)}
        </Section>
      )}
      {spirits.length > 0 && (
        <Section
          title={t.spiritsSection}
          isSpirits
          icon={<GlassIcon width={18} />}
          items={spirits.flatMap(({ items }) => items)}
        >
          {spirits.map((group) => (
            <Size key={group.size} group={group}>
              {rowsOf(group.blocks)}
            </Size>
          ))}
        </Section>
      )}
      <p className={styles.sum}>
        <span>{subtotal}</span>
        <span>{rupees(sale.subTotal)}</span>
      </p>
      <p className={styles.total}>
        <span>{t.grandTotal}</span>
        <strong>{rupees(sale.totalAmount)}</strong>
      </p>
    </div>
  )
}

/**
 * Returns how many rows may be drawn so far. A sale of up to ten rows is complete at once; one of
 * 25 goes through 0, 10, 20 and 30.
 */
function useSteps(rows: number): number {
  // A long one begins with its sums alone.
  const [shown, show] = useState(rows > STEP ? 0 : STEP)
  useEffect(() => {
    // Ends the chain of frames. If the sale grows later, the effect runs again and goes on from
    // the number reached.
    if (shown >= rows) return
    const next = requestAnimationFrame(() => show(shown + STEP))
    // Drops the pending frame when the table goes away or the row count changes, so no two chains
    // run together.
    return () => cancelAnimationFrame(next)
  }, [shown, rows])
  return shown
}

/** Rows that come together. */
interface Block {
  readonly items: readonly ReceiptItem[]
  /** The place of the first one in its section: the tint runs on over the sizes. */
  readonly first: number
  /** So many rows of the table stand above. */
  readonly above: number
}

/**
 * Cuts each size separately, so a block never spans two sizes and its last one may be short. With
 * 12 beers and sizes of 3 and 14 spirits, the second size gets blocks with `first` 3 and 13 and
 * `above` 15 and 25.
 */
function inBlocks({ beer, spirits }: ReturnType<typeof sectionsOf>) {
  // `first` is where the list starts within its section, `above` how many rows the earlier
  // sections hold. `above` on a block is the sum of both and its own offset.
  const blocksOf = (items: readonly ReceiptItem[], first: number, above: number): readonly Block[] =>
    Array.from({ length: Math.ceil(items.length / STEP) }, (_, at) => ({
      items: items.slice(at * STEP, (at + 1) * STEP),
      first: first + at * STEP,
      above: above + first + at * STEP,
    }))
  let before = 0
  return {
    beer: { items: beer, blocks: blocksOf(beer, 0, 0) },
    spirits: spirits.map((group) => {
      const blocks = blocksOf(group.items, before, beer.length)
      // Must follow the cutting: the blocks of this size need the count of the sizes before it,
      // without its own rows.
      before += group.items.length
      return { ...group, blocks }
    }),
  }
}

interface RowsProps {
  block: Block
  /**
   * Passed as a yes or no instead of the counter itself, so that a step changes the props of only
   * the blocks it fills and the memo skips the rest.
   */
  isShown: boolean
  known: ReadonlyMap<string, ItemInsight>
  onInsight: ReceiptTableProps['onInsight']
}

/** Its place is there from the beginning: whatever stands below would be drawn anew with each block. */
const Rows = memo(function Rows({ block: { items, first }, isShown, known, onInsight }: RowsProps) {
  // Serves as the minimum only while the block is empty. Filled rows may grow taller, as a long
  // name can take several lines.
  const height = items.length * ROW_HEIGHT
  return (
    <div
      className={styles.block}
      style={{ containIntrinsicHeight: `auto ${height}px`, minHeight: isShown ? undefined : height }}
    >
      {isShown &&
        items.map((item, at) => {
          // A row without a product id can't be matched to an insight, so it stays plain.
          const insight = item.productId ? known.get(item.productId) : undefined
          // Counts from the start of the section, not of the block: the fourth row of a block with
          // `first` 3 is at 6 and plain, the fifth at 7 and tinted.
          const isTinted = (first + at) % 2 === 1
          // biome-ignore lint/suspicious/noArrayIndexKey: the same goods may stand there twice, and the list never changes
          return <ItemRow key={at} item={item} isTinted={isTinted} insight={insight} onInsight={onInsight} />
        })}
    </div>
  )
})

interface SectionProps {
  title: string
  icon: ReactNode
  isSpirits?: boolean
  /**
   * All rows of the section, for the stock and count in its heading. The rows themselves come as
   * children and may still be undrawn.
   */
  items: readonly ReceiptItem[]
  children: ReactNode
}

function Section({ title, icon, isSpirits, items, children }: SectionProps) {
  const t = useTexts(olderTexts)
  return (
    <section className={styles.section} data-spirits={isSpirits || undefined}>
      <header className={styles.head}>
        <h3>
          {icon}
          {title}
        </h3>
        <span className={styles.open}>→ {stockOfRows(items, 'openingStock')}</span>
        <span className={styles.count}>{t.items(items.length)}</span>
        <span className={styles.close}>← {stockOfRows(items, 'closingStock')}</span>
      </header>
      {children}
    </section>
  )
}

interface SizeProps {
  group: SizeGroup
  children: ReactNode
}

/**
 * The figures below the rows belong to this size alone. A group without a size is headed with the
 * word for 'other'.
 */
function Size({ group: { size, items }, children }: SizeProps) {
  const t = useTexts(saleReviewTexts)
  const { other, qty, total } = useTexts(olderTexts)
  return (
    <>
      <h4 className={styles.size}>{size || other}</h4>
      {children}
      <dl className={styles.figures}>
        <Figure label={t.productsLabel} value={items.length} />
        <Figure label={t.open} value={stockOfRows(items, 'openingStock')} className={styles.open} />
        <Figure label={qty} value={bottlesOf(items)} />
        <Figure label={total} value={formatWholeRupees(sumRupees(items.map(({ totalPrice }) => totalPrice)))} />
        <Figure label={t.close} value={stockOfRows(items, 'closingStock')} className={styles.close} />
      </dl>
    </>
  )
}

const Figure = ({ label, value, className }: { label: string; value: ReactNode; className?: string | undefined }) => (
  <div className={className}>
    <dt>{label}</dt>
    <dd>{value}</dd>
  </div>
)

interface ItemRowProps {
  item: ReceiptItem
  isTinted: boolean
  insight: ItemInsight | undefined
  onInsight: ReceiptTableProps['onInsight']
}

/**
 * A row can be tapped only when there is both an insight and someone to hear of it. An insight
 * without issues still opens, but its name isn't marked.
 */
function ItemRow({ item, isTinted, insight, onInsight }: ItemRowProps) {
  const { product } = useTexts(olderTexts)
  // Built once and used in either wrapper, so that both kinds of row keep the same columns.
  // Unknown stock shows a dash, while a stock of 0 shows as 0.
  const cells = (
    <>
      <span className={styles.name} data-marked={(insight && hasIssues(insight)) || undefined} data-lines="4">
        {item.productName === undefined ? product : withoutSize(item.productName)}
      </span>
      <span className={styles.open}>{item.openingStock ?? '—'}</span>
      <b>{item.quantity}</b>
      <span>{formatPriceCompact(item.unitPrice)}</span>
      <b className={styles.open}>{formatTotalCompact(item.totalPrice)}</b>
      <span className={styles.close}>{item.closingStock ?? '—'}</span>
    </>
  )
  // Undefined rather than false, because React would write `data-tinted="false"` and a selector
  // for the bare attribute would still match.
  const shared = { className: styles.row, 'data-tinted': isTinted || undefined }
  return insight && onInsight ? (
    <Tap {...shared} testId={`receipt-row-${insight.productId}`} onTap={() => onInsight(insight)}>
      {cells}
    </Tap>
  ) : (
    <p {...shared}>{cells}</p>
  )
}
