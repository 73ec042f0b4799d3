import type { CSSProperties } from 'react'
import { useTexts } from '#l10n/useTexts.ts'
import { inventoryTexts } from '../texts/index.ts'
import styles from './cards.module.css'
import { priceText } from './cardWords.ts'
import { SeenMark } from './marks.tsx'
import { ProductPhoto } from './ProductPhoto.tsx'

interface Props {
  url: string
  /** The side of the square. */
  size: number
  hasFront: boolean
  hasBack: boolean
  /** Stands on it unless it is 0. */
  price?: number
}

export const ProductThumb = ({ url, size, hasFront, hasBack, price = 0 }: Props) => (
  <span className={styles.thumb} style={{ '--side': `${size}px` } as CSSProperties}>
    <ProductPhoto url={url} decode={Math.round(size * 2.7)} />
    {hasFront && <SeenMark isWhole={hasBack} />}
    {price > 0 && <PriceBadge price={price} />}
  </span>
)

/** It says MRP also when only the selling price is known. */
export const PriceBadge = ({ price }: { price: number }) => {
  const t = useTexts(inventoryTexts)
  return (
    <span className={styles.price}>
      <small>{t.mrp}</small>
      {priceText(price)}
    </span>
  )
}
