import type { CSSProperties, ReactNode } from 'react'
import { formatAge } from '#classic/core/time/elapsed.ts'
import { priceOf } from '#classic/data/sales/sales/enteredItems.ts'
import type { Product } from '#classic/data/stock/products/Product.ts'
import { shownPrice } from '#classic/data/stock/products/shownProducts.ts'
import type { Stock } from '#classic/data/stock/stock/Stock.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import {
  BanknotesIcon,
  InfoIcon,
  LabelIcon,
  MoneyIcon,
  ReceiptIcon,
  RupeeIcon,
  StockIcon,
  TrendDownIcon,
  TrendIcon,
  WalletIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { useApp } from '#l10n/useApp.ts'
import styles from './product.module.css'
import { Section } from './Section.tsx'

const rupees = (amount: number): string => formatRupees(amount, { grouped: false })

export function Prices({ product }: { product: Product }) {
  const { costPrice, dutyFee } = product
  const price = priceOf(product)
  const cost = costPrice + dutyFee
  const gain = price - cost
  const margin = cost === 0 ? '0.0' : ((gain / cost) * 100).toFixed(1)
  const [gainTone, GainIcon] = gain > 0 ? ['var(--green-deep)', TrendIcon] : ['var(--red-deep)', TrendDownIcon]
  const rows = [
    ['Cost Price', 'Base purchasing price', costPrice, 'var(--navy)', WalletIcon],
    ['Duty Fee', 'Government excise duty', dutyFee, 'var(--purple)', ReceiptIcon],
    ['Total Cost', 'Your buying price', costPrice, 'var(--accent)', BanknotesIcon],
    ['Selling Price', 'Your selling price', price, 'var(--green-deep)', LabelIcon],
    ['MRP', 'Maximum retail price', shownPrice(product), 'var(--indigo)', RupeeIcon],
    ['Profit Margin', `${margin}% margin`, gain, gainTone, GainIcon],
  ] as const
  return (
    <Section icon={<MoneyIcon aria-hidden="true" />} title="Pricing Breakdown">
      <dl className={styles.prices}>
        {rows.map(([title, subtitle, amount, tone, Icon]) => (
          <div key={title} style={{ '--tone': tone } as CSSProperties}>
            <dt>
              <Icon aria-hidden="true" />
              <span>
                {title}
                <small>{subtitle}</small>
              </span>
            </dt>
            <dd>{rupees(amount)}</dd>
          </div>
        ))}
      </dl>
    </Section>
  )
}

type Fact = readonly [label: string, value: ReactNode] | false

const FactCard = ({ facts }: { facts: readonly Fact[] }) => (
  <Card pad="6px 14px">{facts.map((fact) => fact && <KeyValue key={fact[0]} label={fact[0]} value={fact[1]} />)}</Card>
)

export const Facts = ({ product }: { product: Product }) => (
  <Section icon={<InfoIcon aria-hidden="true" />} title="Product Information">
    <FactCard
      facts={[
        ['Product ID', product.id],
        ['Barcode', product.barcode],
        ['SKU', product.sku],
        ['Size', product.size],
        product.category !== undefined && ['Category', product.category.name],
        product.subcategory !== undefined && ['Subcategory', product.subcategory.name],
        product.brand !== undefined && ['Brand', product.brand.name],
        ['Status', product.isActive ? 'Active' : 'Inactive'],
        product.description !== '' && [
          'Description',
          <span key="text" className={styles.description}>
            {product.description}
          </span>,
        ],
      ]}
    />
  </Section>
)

const DAY_MS = 86_400_000

export function Shelf({ stock }: { stock: Stock }) {
  const now = useApp().get(ServerClock).now()
  const { quantity, reservedQuantity, lastPurchasePrice, lastPurchaseDate: at } = stock
  const isToday = at && now.getTime() - at.getTime() < DAY_MS
  const ago = at && formatAge(at, 'long', { now, older: { date: 'd/M/yyyy', fromDays: 365 } })
  const units = (count: number) => `${count} units`
  return (
    <Section icon={<StockIcon aria-hidden="true" />} title="Stock Details">
      <FactCard
        facts={[
          ['Current Stock', units(quantity)],
          ['Reserved', units(reservedQuantity)],
          ['Available', units(quantity - reservedQuantity)],
          ['Minimum Level', units(stock.minimumLevel)],
          ['Maximum Level', units(stock.maximumLevel)],
          lastPurchasePrice > 0 && ['Last Purchase Price', rupees(lastPurchasePrice)],
          at !== undefined && ['Last Purchase', isToday ? 'Today' : ago],
        ]}
      />
    </Section>
  )
}
