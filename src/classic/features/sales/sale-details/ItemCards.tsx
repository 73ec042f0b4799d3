/*
 * Draws the items of a sale as a list of cards. ItemCards makes one list entry for each item, and
 * ItemCard fills it. The category picks icon and colour through lookOf and also gives, with the
 * bottle size, the text of the tag. Nothing here keeps state, so the cards follow the items they
 * are given.
 */
import type { ComponentType, SVGProps } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { formatExactRupees } from '#core/money/rupees.ts'
import { exactRate } from '#data/sales/sale-entry/enteredItems.ts'
import type { DailySalesItem } from '#data/sales/sales/DailySalesRecord.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { BeerIcon, BottleIcon, GlassIcon, StockIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { goodsKindName } from '#l10n/goods/goodsKindName.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './saleDetails.module.css'
import { saleDetailsTexts } from './texts/index.ts'

type Look = readonly [word: string, Icon: ComponentType<SVGProps<SVGSVGElement>>, tone: string]

/**
 * Searched from top to bottom, and the first word contained in the category wins. Both spellings
 * of whisky are listed because neither contains the other.
 */
const LOOKS: readonly Look[] = [
  ['beer', BeerIcon, 'var(--amber-live)'],
  ['wine', GlassIcon, 'var(--violet-live)'],
  ['whisky', BottleIcon, 'var(--blue-live)'],
  ['whiskey', BottleIcon, 'var(--blue-live)'],
  ['vodka', BottleIcon, 'var(--green-live)'],
  ['rum', BottleIcon, 'var(--red-live)'],
]

/**
 * "Scotch Whisky" is lowered to "scotch whisky", contains "whisky" and gets the blue bottle. A
 * category with none of the words gets a bottle in the accent colour.
 */
function lookOf(category: string): Look {
  const name = category.toLowerCase()
  // Without this return, an item with no category would fall through to the bottle of the unknown
  // kinds.
  if (!name) return ['', StockIcon, 'var(--ink-soft)']
  return LOOKS.find(([word]) => name.includes(word)) ?? ['', BottleIcon, 'var(--accent)']
}

export const ItemCards = ({ items }: { items: readonly DailySalesItem[] }) => (
  <ul className={styles.items}>
    {items.map((item, at) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the same bottle may stand there twice
      <li key={at} className={styles.card}>
        <ItemCard item={item} />
      </li>
    ))}
  </ul>
)

function ItemCard({ item }: { item: DailySalesItem }) {
  const t = useTexts(saleDetailsTexts)
  const kinds = useTexts(goodsKindTexts)
  const { categoryName, size, quantity, totalAmount } = item
  const [, Icon, tone] = lookOf(categoryName)
  // Empty parts are dropped before joining, so no separator is left dangling. If both are empty,
  // the result is an empty string and the row shows no tag.
  const kind = [goodsKindName(kinds, categoryName), sizeLabel(size)].filter(Boolean).join(' · ')
  return (
    <>
      <Row
        inCard
        lead={<IconBox icon={<Icon />} tone={tone} />}
        title={<span data-lines="2">{item.productName || item.brandName || t.goods}</span>}
        sub={kind && <Tag label={kind} />}
        side={<Tag label={t.countOf(quantity)} />}
      />
      <p className={styles.price}>
        <span>
          {formatExactRupees(exactRate(item))} × {quantity}
        </span>
        <b>{formatExactRupees(totalAmount)}</b>
      </p>
    </>
  )
}
