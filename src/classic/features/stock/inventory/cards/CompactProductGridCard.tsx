/*
 * Draws one product as a tile, with a photo under its badges and the name, kind, price and an
 * optional stock button below. It keeps no state: selection, duplicates and handlers come in as
 * props, and the helpers of cardWords turn them into text. An empty Tap carries the tap on the
 * card as a whole. The smaller Taps are its siblings and not its children, so each keeps its own
 * handler and haptic.
 */
import { StockTag } from '#classic/kit/goods/StockTag.tsx'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { shownPrice } from '#data/stock/products/prices.ts'
import { productDisplayName } from '#data/stock/products/productDisplayName.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddIcon, CheckIcon, TuneIcon } from '#kit/icons.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { inventoryTexts } from '../texts/index.ts'
import styles from './cards.module.css'
import { type CardProps, displayedStock, kindAndSize, priceText, spokenOf } from './cardWords.ts'
import { DupMark, SeenMark, UncheckedMark } from './marks.tsx'
import { ProductPhoto, photoOf } from './ProductPhoto.tsx'
import { PriceBadge } from './ProductThumb.tsx'

/**
 * Outside the component, so that each render passes the same object.
 */
const BOLD = { fontSize: 'var(--text-13-5)', fontWeight: 800 }

interface Props extends CardProps {
  /** Missing for whoever may not correct the stock. */
  onStock: (() => unknown) | undefined
}

/** A product as a tile. */
export function CompactProductGridCard(props: Props) {
  const t = useTexts(inventoryTexts)
  const kinds = useTexts(goodsKindTexts)
  const common = useTexts(commonTexts)
  const { row, isSelected, dup, onTick, onOptions, onStock } = props
  const { product } = row
  const { id, boldStart, boldLength } = product
  // 0 stands for no known price: the badge on the photo is then left out and the foot reads '₹
  // --'.
  const price = shownPrice(product)
  // `onTick` decides what the large Tap does. With it, a tap ticks lightly and `aria-pressed`
  // tells the state; without it, a tap opens the options and the attribute is absent.
  // `data-selected` turns false into undefined because React would write a false out as text, and
  // the attribute would still be present. The stock tag shows the total of all rows of this
  // bottle, and a product without duplicates counts as 1. The tick takes the corner from the
  // duplicate mark.
  return (
    <article className={styles.card} data-selected={isSelected || undefined}>
      <Tap
        className={styles.whole}
        aria-label={spokenOf(t, props)}
        aria-description={t.tapSelects}
        aria-pressed={onTick && isSelected}
        haptic={onTick ? 'light' : 'medium'}
        testId={`product-${id}`}
        onTap={onTick ?? onOptions}
      />
      <div className={styles.square}>
        <ProductPhoto url={photoOf(row)} decode={300} />
        {isSelected && <span className={styles.tint} />}
        {price > 0 && <PriceBadge price={price} />}
        <span className={styles.stock}>
          <StockTag bottles={displayedStock(props)} isFull />
        </span>
        {product.verifiedViaImageFront && <SeenMark isWhole={product.verifiedViaImageBack} />}
        <Tap className={styles.options} data-reach haptic="medium" testId={`product-options-${id}`} onTap={onOptions}>
          <TuneIcon />
          {t.options}
        </Tap>
        <span className={styles.corner}>
          {isSelected ? (
            <span className={styles.ticked}>
              <CheckIcon />
            </span>
          ) : (
            <DupMark count={dup?.count ?? 1} />
          )}
        </span>
      </div>
      <div className={styles.body}>
        <p className={styles.name}>
          <DisplayNameText
            text={productDisplayName(product)}
            boldStart={boldStart}
            boldLength={boldLength}
            bold={BOLD}
            maxLines={2}
          />
          <UncheckedMark isChecked={product.nameVerified} />
        </p>
        <span className={styles.tag} data-lines="1">
          {kindAndSize(t, kinds, product)}
        </span>
        <div className={styles.foot}>
          <b>{priceText(price)}</b>
          {onStock && (
            <Tap className={styles.act} data-reach haptic="medium" testId={`product-stock-${id}`} onTap={onStock}>
              <AddIcon />
              {common.stock}
            </Tap>
          )}
        </div>
      </div>
    </article>
  )
}
