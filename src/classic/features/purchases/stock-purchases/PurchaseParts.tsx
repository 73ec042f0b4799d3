/*
 * Holds the parts from which the cards and the details sheet are put together: the coloured head,
 * three key figures, the table of goods and the sums. Each takes the whole purchase and only shows
 * it, without state of its own. The goods go through `lineOf`, which settles what name and brand a
 * line of the table bears. A change here therefore shows in more than one place.
 */
import type { ReactNode } from 'react'
import { type GoodsLine, GoodsTable } from '#classic/kit/goods/GoodsTable.tsx'
import { cardAmount } from '#classic/kit/goods/purchaseWords.ts'
import { TaxAndRoundOff } from '#classic/kit/goods/TaxAndRoundOff.tsx'
import { boughtTexts } from '#classic/kit/goods/texts/index.ts'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Section } from '#classic/kit/layout/Section.tsx'
import { BvBrandName } from '#classic/kit/names/BvBrandName.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import type { StockPurchase, StockPurchaseItem } from '#data/stock/purchases/StockPurchase.ts'
import { withoutSize } from '#data/stock/stock/bottleSize.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { NumbersIcon, RupeeIcon, StockIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import shared from '#kit/theme/shared.module.css'
import { statusLook } from '#kit/theme/statusLook.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './purchases.module.css'

interface Props {
  purchase: StockPurchase
}

/** Who has sold it to whom, and how it stands. */
export function PurchaseHead({ purchase }: Props) {
  const t = useTexts(olderTexts)
  const { shopNamed } = useTexts(boughtTexts)
  const { vendorName, shopName, status } = purchase
  // `fill` colours the whole head, so the tag below must not use it as well: it would vanish into
  // its background.
  const { ink, fill, icon: Icon } = statusLook('older', status)
  return (
    <div className={styles.head} style={{ backgroundColor: fill }}>
      <IconBox icon={<Icon width={24} />} tone={ink} fill="var(--surface)" />
      <div className={styles.words}>
        <h3>{vendorName}</h3>
        <span className={shared.soft13}>{shopNamed(shopName)}</span>
      </div>
      <Tag
        label={t[status].toUpperCase()}
        // What waits is to be seen first.
        ink={status === 'pending' ? 'var(--surface)' : ink}
        fill={status === 'pending' ? 'var(--amber-deep)' : 'var(--surface)'}
      />
    </div>
  )
}

/**
 * The first figure counts lines, not products: one that stands on two lines counts twice. The
 * amount is worded by `cardAmount`, as on the card of the history.
 */
export function Summary({ purchase }: Props) {
  const t = useTexts(boughtTexts)
  const { amount } = useTexts(olderTexts)
  return (
    <div className={styles.summary}>
      <SummaryStat icon={<StockIcon />} label={t.items} value={purchase.items.length} />
      <SummaryStat icon={<NumbersIcon />} label={t.totalQty} value={bottlesOf(purchase.items)} />
      <SummaryStat icon={<RupeeIcon />} label={amount} value={cardAmount(purchase)} />
    </div>
  )
}

/**
 * The icon is hidden from screen readers, as the label says the same. A value of 0 is still shown.
 */
const SummaryStat = ({ icon, label, value }: { icon: ReactNode; label: string; value: string | number }) => (
  <p>
    <span aria-hidden="true">{icon}</span>
    <b>{value}</b>
    <span className={shared.soft13}>{label}</span>
  </p>
)

/**
 * `map` also passes the index and the array to `lineOf`, which takes only the item. A second
 * parameter added there would receive the index.
 */
export function Items({ purchase }: Props) {
  const { items } = useTexts(boughtTexts)
  return (
    <Section title={items}>
      <GoodsTable lines={purchase.items.map(lineOf)} />
    </Section>
  )
}

/**
 * The size is taken out of the name, and a brand is shown only if it tells something new. Say
 * `withoutSize` makes "Dark Rum" of "Dark Rum 750 ml": the brand "DARK RUM" equals that but for
 * its case, so `isNews` is false and no brand appears. A missing brand passes the comparison but
 * stays undefined. `name` and `brand` come after the spread, so that they win over fields of the
 * item.
 */
function lineOf(item: StockPurchaseItem): GoodsLine {
  const { productName, brandName: brand, boldStart, boldLength } = item
  const cleaned = withoutSize(item.productName, item.size)
  const isNews = [cleaned, productName].every((name) => name.toLowerCase() !== brand?.toLowerCase())
  const name = item.displayName ?? cleaned
  return {
    ...item,
    name: <BvBrandName name={name} boldStart={boldStart} boldLength={boldLength} fontSize={12.5} />,
    brand: isNews && brand,
  }
}

/**
 * Subtotal, tax with rounding, and total are read from the purchase as they stand. Nothing is
 * added up here, so the total shown is the recorded one even if the lines above it come to
 * something else.
 */
export function Totals({ purchase }: Props) {
  const older = useTexts(olderTexts)
  return (
    <div className={styles.framed}>
      <KeyValue label={older.subtotal} value={formatRupees(purchase.subtotal)} />
      <TaxAndRoundOff purchase={purchase} isWhole />
      <KeyValue
        label={older.totalAmount}
        value={formatRupees(purchase.totalAmount)}
        line
        strong
        big
        tone="var(--accent)"
      />
    </div>
  )
}
