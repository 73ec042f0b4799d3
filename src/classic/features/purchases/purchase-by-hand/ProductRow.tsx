/*
 * Draws one line of the counting list and hands each change of quantity straight back to the
 * shared QuantityState. The row keeps nothing itself: quantity, typed digits, stock and cost are
 * looked up by product while it renders, which is what lets the observer redraw it after a change.
 * When the input carries notes for the product, a confidence dot, the first note and a mark beside
 * the count are added.
 */
import { observer } from 'mobx-react-lite'
import { NumberStepper } from '#classic/kit/controls/NumberStepper.tsx'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { formatRupees, formatWholeRupees } from '#core/money/rupees.ts'
import { sizeOfProduct } from '#data/stock/products/goodsKind.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { productDisplayName } from '#data/stock/products/productDisplayName.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { BottleIcon, InfoIcon, StockIcon } from '#kit/icons.ts'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { goodsKindName } from '#l10n/goods/goodsKindName.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './purchaseByHand.module.css'
import type { QuantityState } from './QuantityState.ts'
import { countTexts } from './texts/index.ts'

/**
 * Stock from this number up is marked as enough: 11 sets data-enough to true, while 10 leaves the
 * attribute off. A stock that isn't known gets 'unknown' instead, so the styles can tell it from a
 * low one.
 */
const ENOUGH = 11

interface Props {
  state: QuantityState
  product: Product
}

/** One product, and how many bottles of it have come. */
export const ProductRow = observer(function ProductRow({ state, product }: Props) {
  const t = useTexts(countTexts)
  const kinds = useTexts(goodsKindTexts)
  const { id, size, category, sellingPrice, boldStart, boldLength } = product
  // A cost of zero counts as not known and shows as dashes. The selling price stands beside it
  // only when it is above zero and differs from the cost.
  const costPrice = state.costOf(product)
  const name = productDisplayName(product)
  // May be undefined, which shows as a dash. Zero is a real count and shows as 0, hence the ??
  // rather than || in the markup.
  const stock = state.stockOf(id)
  const quantity = state.quantityOf(id)
  // Missing when the input has no meta at all or none for this product; the note, the mark and the
  // dot then stay away.
  const read = state.input.meta?.get(id)
  return (
    <div className={styles.product} data-testid={`buy-row-${id}`}>
      <Picture product={product} />
      <div className={styles.words}>
        <DisplayNameText text={name} boldStart={boldStart} boldLength={boldLength} maxLines={2} />
        <small>
          {`${goodsKindName(kinds, category?.name ?? '').toUpperCase() || t.custom} - ${sizeOfProduct(product) || size}`}
          <span className={styles.stock} data-enough={stock === undefined ? 'unknown' : stock >= ENOUGH || undefined}>
            <StockIcon width={14} />
            {stock ?? '—'}
          </span>
        </small>
        <span className={styles.price}>
          <b>{costPrice ? formatWholeRupees(costPrice) : '₹--'}</b>
          {sellingPrice > 0 && sellingPrice !== costPrice && <small>{t.mrpOf(formatWholeRupees(sellingPrice))}</small>}
        </span>
        {read?.notes[0] && (
          <small className={styles.note}>
            <InfoIcon width={14} />
            {read.notes[0]}
          </small>
        )}
        <div className={styles.count}>
          <small data-buying={quantity > 0 || undefined}>
            {quantity > 0 ? t.buying(quantity) : t.stock(stock ?? '—')}
            {read && quantity > 0 && <em>{t.ai}</em>}
          </small>
          <NumberStepper
            value={quantity}
            size={44}
            typed={state.typed.get(id) ?? ''}
            label={`${name} ${sizeLabel(size)}`}
            testId={`buy-qty-${id}`}
            onType={(digits) => state.type(id, digits)}
            onChange={(next) => state.step(id, next)}
          />
        </div>
      </div>
      {read && <i className={styles.dot} data-sure={sureness(read.confidence)} />}
    </div>
  )
})

/**
 * Both bounds belong to the higher step: 0.8 gives 'yes', 0.79 and 0.5 give 'half', 0.49 gives
 * 'no'. The answer lands in data-sure, so the styles must know these three words.
 */
const sureness = (confidence: number) => (confidence >= 0.8 ? 'yes' : confidence >= 0.5 ? 'half' : 'no')

function Picture({ product: { frontImageUrl, backImageUrl, imageUrl, sellingPrice } }: Pick<Props, 'product'>) {
  const t = useTexts(countTexts)
  // The || skips empty addresses as well as missing ones. With none left the bottle icon is drawn,
  // the same one that stands in when loading fails.
  const url = frontImageUrl || backImageUrl || imageUrl
  const bottle = <BottleIcon width={32} />
  return (
    <span className={styles.picture}>
      {url ? <AuthNetworkImage url={url} width={80} height={96} decodeWidth={200} error={bottle} /> : bottle}
      {sellingPrice > 0 && (
        <span className={styles.mrp}>
          {`${t.mrp} `}
          <b>{formatRupees(sellingPrice, { paise: 'rounded', sign: '₹ ' })}</b>
        </span>
      )}
    </span>
  )
}
