/*
 * Draws the figures of a product as three read-only sections: its prices with the gain worked out
 * from them, its general facts, and the state of its stock. Facts and Shelf describe their lines
 * as label and value pairs and leave the drawing to FactCard, where a false entry drops out.
 * Nothing here saves or changes anything.
 */
import type { CSSProperties, ReactNode } from 'react'
import { Section } from '#classic/kit/layout/Section.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { DAY_MS } from '#core/time/businessDay.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { priceOf, shownPrice } from '#data/stock/products/prices.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'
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
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { goodsKindName } from '#l10n/goods/goodsKindName.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { inventoryTexts } from '../texts/index.ts'
import styles from './product.module.css'

export function Prices({ product }: { product: Product }) {
  const t = useTexts(inventoryTexts)
  const { costPrice, dutyFee } = product
  const price = priceOf(product)
  // Of a bottle whose cost nobody knows, nobody knows what it brings.
  const cost = costPrice === undefined ? undefined : costPrice + (dutyFee ?? 0)
  const gain = cost === undefined ? undefined : price - cost
  // The percentage is taken of the cost, not of the selling price. Cost 80 and duty 20 make 100;
  // sold at 125 the gain is 25 and the margin 25.0. A cost of 0 or an unknown one gives 0.0, which
  // also avoids dividing by zero.
  const margin = cost && gain !== undefined ? ((gain / cost) * 100).toFixed(1) : '0.0'
  // An unknown gain keeps the green look, while a gain of exactly 0 already counts as a fall and
  // turns red.
  const [gainTone, GainIcon] =
    gain === undefined || gain > 0 ? ['var(--green-deep)', TrendIcon] : ['var(--red-deep)', TrendDownIcon]
  // The order within an entry is title, subtitle, amount, tone and icon, as the drawing below
  // takes them apart by position. The title also serves as the React key, so no two may be alike.
  const rows = [
    [t.costPrice, t.costPriceIs, costPrice, 'var(--navy)', WalletIcon],
    [t.dutyFee, t.dutyFeeIs, dutyFee, 'var(--purple)', ReceiptIcon],
    [t.totalCost, t.totalCostIs, cost, 'var(--accent)', BanknotesIcon],
    [t.sellingPrice, t.sellingPriceIs, price, 'var(--green-deep)', LabelIcon],
    [t.mrp, t.mrpIsMost, shownPrice(product), 'var(--indigo)', RupeeIcon],
    [t.profitMargin, t.marginIs(margin), gain, gainTone, GainIcon],
  ] as const
  return (
    <Section icon={<MoneyIcon />} title={t.pricing}>
      <dl className={styles.prices}>
        {rows.map(([title, subtitle, amount, tone, Icon]) => (
          <div key={title} style={{ '--tone': tone } as CSSProperties}>
            <dt>
              <Icon />
              <span>
                {title}
                <small>{subtitle}</small>
              </span>
            </dt>
            <dd>{amount === undefined ? '—' : formatRupees(amount)}</dd>
          </div>
        ))}
      </dl>
    </Section>
  )
}

/**
 * False stands for a fact that does not apply, which lets a condition be written in place within
 * the list.
 */
type Fact = readonly [label: string, value: ReactNode] | false

/**
 * The label is the key, so it must be unique within one card.
 */
const FactCard = ({ facts }: { facts: readonly Fact[] }) => (
  <Card pad="6px 14px">{facts.map((fact) => fact && <KeyValue key={fact[0]} label={fact[0]} value={fact[1]} />)}</Card>
)

export const Facts = ({ product }: { product: Product }) => {
  const t = useTexts(inventoryTexts)
  const older = useTexts(olderTexts)
  const kinds = useTexts(goodsKindTexts)
  // Barcode and SKU keep their line and show a dash when empty, whereas category, subcategory,
  // brand and description lose the line altogether.
  return (
    <Section icon={<InfoIcon />} title={t.productInformation}>
      <FactCard
        facts={[
          [t.productId, product.id],
          [t.barcode, product.barcode || '—'],
          [t.sku, product.sku || '—'],
          [older.size, sizeLabel(product.size)],
          product.category !== undefined && [t.category, goodsKindName(kinds, product.category.name)],
          product.subcategory !== undefined && [t.subcategory, product.subcategory.name],
          product.brand !== undefined && [older.brand, product.brand.name],
          [older.status, product.isActive ? older.active : older.inactive],
          product.description !== '' && [
            t.description,
            <span key="text" className={styles.description} data-lines="2">
              {product.description}
            </span>,
          ],
        ]}
      />
    </Section>
  )
}

export function Shelf({ stock }: { stock: Stock }) {
  const t = useTexts(inventoryTexts)
  const dates = useDates()
  const { today } = useTexts(dateTexts)
  // The server's clock and not the device's, so a wrongly set phone does not shift the age of the
  // last purchase.
  const now = useApp().get(ServerClock).now()
  const { quantity, reservedQuantity, lastPurchasePrice, lastPurchaseDate: at } = stock
  // Measures elapsed time and not the calendar date: a purchase at 23:00 seen at 10:00 the next
  // morning is 11 hours old and still reads as today.
  const isToday = at && now.getTime() - at.getTime() < DAY_MS
  // Under 365 days the age is put in words; from then on the date itself is given.
  const ago = at && dates.age(at, 'long', { now, older: { date: 'd/M/yyyy', fromDays: 365 } })
  const { units } = t
  return (
    <Section icon={<StockIcon />} title={t.stockDetails}>
      <FactCard
        facts={[
          [t.currentStock, units(quantity)],
          [t.reserved, units(reservedQuantity)],
          [t.available, units(quantity - reservedQuantity)],
          [t.minimumLevel, units(stock.minimumLevel)],
          stock.maximumLevel > 0 && [t.maximumLevel, units(stock.maximumLevel)],
          lastPurchasePrice > 0 && [t.lastPurchasePrice, formatRupees(lastPurchasePrice)],
          at !== undefined && [t.lastPurchase, isToday ? today : ago],
        ]}
      />
    </Section>
  )
}
