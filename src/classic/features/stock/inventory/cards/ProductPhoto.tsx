import type { ProductWithStock } from '#data/stock/products/shownProducts.ts'
import { BottleIcon } from '#kit/icons.ts'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import styles from './cards.module.css'

/** The best picture that there is of a product; "" without one. */
export const photoOf = ({ product, stock }: ProductWithStock): string =>
  product.frontImageUrl || product.backImageUrl || (stock?.imageUrl ?? product.imageUrl)

/** Fills its place. `decode`: in pixels of the screen. */
export const ProductPhoto = ({ url, decode }: { url: string; decode: number }) => (
  <span className={styles.photo}>
    {url ? (
      <AuthNetworkImage url={url} fit="cover" decodeWidth={decode} placeholder={<span />} error={<BottleIcon />} />
    ) : (
      <BottleIcon />
    )}
  </span>
)
