import type { ReactNode } from 'react'
import {
  type StockPurchase,
  type StockPurchaseItem,
  totalQuantity,
} from '#classic/data/purchases/purchases/StockPurchase.ts'
import { type GoodsLine, GoodsTable } from '#classic/kit/goods/GoodsTable.tsx'
import { cardAmount, lookOf, statusLabel } from '#classic/kit/goods/purchaseWords.ts'
import { BvBrandName } from '#classic/kit/names/BvBrandName.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import { displayName } from '#data/money/suppliers/VendorTransaction.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { NumbersIcon, RupeeIcon, StockIcon } from '#kit/icons.ts'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import styles from './purchases.module.css'

interface Props {
  purchase: StockPurchase
}

/** Who has sold it to whom, and how it stands. */
export function PurchaseHead({ purchase }: Props) {
  const { vendorName, shopName, status } = purchase
  const { ink, fill, icon: Icon } = lookOf(status)
  return (
    <div className={styles.head} style={{ backgroundColor: fill }}>
      <IconBox icon={<Icon width={24} height={24} aria-hidden="true" />} tone={ink} fill="var(--surface)" />
      <div className={styles.words}>
        <h3>{vendorName}</h3>
        <span className={styles.soft}>
          Shop: <b>{shopName}</b>
        </span>
      </div>
      <Tag
        label={statusLabel[status].toUpperCase()}
        // What waits is to be seen first.
        ink={status === 'pending' ? 'var(--surface)' : ink}
        fill={status === 'pending' ? 'var(--amber-deep)' : 'var(--surface)'}
      />
    </div>
  )
}

export const Summary = ({ purchase }: Props) => (
  <div className={styles.summary}>
    <SummaryStat icon={<StockIcon />} label="Items" value={purchase.items.length} />
    <SummaryStat icon={<NumbersIcon />} label="Total Qty" value={totalQuantity(purchase)} />
    <SummaryStat icon={<RupeeIcon />} label="Amount" value={cardAmount(purchase)} />
  </div>
)

const SummaryStat = ({ icon, label, value }: { icon: ReactNode; label: string; value: string | number }) => (
  <p>
    <span aria-hidden="true">{icon}</span>
    <b>{value}</b>
    <span className={styles.soft}>{label}</span>
  </p>
)

export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className={styles.section}>
    <h4>{title}</h4>
    {children}
  </section>
)

export const Items = ({ purchase }: Props) => (
  <Section title="Items">
    <GoodsTable lines={purchase.items.map(lineOf)} />
  </Section>
)

function lineOf(item: StockPurchaseItem): GoodsLine {
  const { productName, brandName: brand, boldStart, boldLength } = item
  const cleaned = displayName(item)
  const isNews = [cleaned, productName].every((name) => name.toLowerCase() !== brand?.toLowerCase())
  const name = item.displayName ?? cleaned
  return {
    ...item,
    name: <BvBrandName name={name} boldStart={boldStart} boldLength={boldLength} fontSize={12.5} />,
    brand: isNews && brand,
  }
}

export const Totals = ({ purchase: { subtotal, taxAmount, roundOff, totalAmount } }: Props) => (
  <div className={styles.framed}>
    <KeyValue label="Subtotal" value={formatRupees(subtotal)} />
    <KeyValue label="TCS (2%)" value={formatRupees(taxAmount)} />
    <KeyValue label="Round Off" value={`${roundOff >= 0 ? '+' : ''}${formatRupees(roundOff, { minus: '-₹' })}`} />
    <KeyValue label="Total Amount" value={formatRupees(totalAmount)} line strong big tone="var(--accent)" />
  </div>
)
