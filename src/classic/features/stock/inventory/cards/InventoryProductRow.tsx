/*
 * Draws one product as a line of the list, with the same tap rules as the tile but with room for
 * two notes: one on the row's own stock, one on a recent change of price. Prices, stock and notes
 * are worked out first from the row, its duplicates and the clock, and the markup then leaves out
 * whichever note is empty.
 */
import { priceChangeNote } from '#classic/kit/goods/priceChangeNote.ts'
import { StockTag } from '#classic/kit/goods/StockTag.tsx'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { kitTexts } from '#classic/kit/texts/index.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { shownPrice } from '#data/stock/products/prices.ts'
import { productDisplayName } from '#data/stock/products/productDisplayName.ts'
import { effectiveStock } from '#data/stock/products/shownProducts.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon, MoneyIcon, NextIcon, StockIcon, TuneIcon } from '#kit/icons.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { inventoryTexts } from '../texts/index.ts'
import styles from './cards.module.css'
import { type CardProps, displayedStock, kindAndSize, priceText, spokenOf, stockNote } from './cardWords.ts'
import { DupMark, UncheckedMark } from './marks.tsx'
import { photoOf } from './ProductPhoto.tsx'
import { ProductThumb } from './ProductThumb.tsx'

const BOLD = { fontSize: 'var(--text-15)', fontWeight: 800 }

/** A product as a line of the list. */
export function InventoryProductRow(props: CardProps) {
  const t = useTexts(inventoryTexts)
  const kinds = useTexts(goodsKindTexts)
  const older = useTexts(olderTexts)
  const { row, isSelected, dup, onTick, onOptions } = props
  const clock = useApp().get(ServerClock)
  const { product } = row
  const { id, boldStart, boldLength } = product
  const price = shownPrice(product)
  // The total of all rows of this bottle where there are several, otherwise the row's own stock.
  const bottles = displayedStock(props)
  // Explains that figure where it could mislead. With 4 bottles here and 60 in the group, the tag
  // says 60 and the note gives the 4; with 4 and 4 there is no note.
  const ofRow = stockNote(t, props)
  // Only `at` has no default, so a product without a recorded change passes on an undefined time,
  // with 0 as the price before.
  const { lastMrpChangeAt: at, lastMrpChangeByName: by = '', lastMrpChangePrevious: before = 0 } = product
  // `useTexts` is a hook even inside an argument list, so this call must stay unconditional. The
  // 30 days are counted back from ServerClock and not from the device's own Date.
  const change = priceChangeNote(useTexts(kitTexts), { by, at, before, price }, { now: clock.now(), days: 30 })
  // The note's mark for stock below zero follows the row itself and not the total: with -2 here
  // and 5 in the group the tag says 5, yet the note is marked. At the end of the foot stands a box
  // where rows can be ticked, filled or empty, and an arrow where a tap opens the product.
  return (
    <article className={styles.row} data-selected={isSelected || undefined}>
      <Tap
        className={styles.whole}
        aria-label={spokenOf(t, props)}
        aria-pressed={onTick && isSelected}
        haptic={onTick ? 'light' : 'medium'}
        testId={`product-${id}`}
        onTap={onTick ?? onOptions}
      />
      <ProductThumb
        url={photoOf(row)}
        size={76}
        hasFront={product.verifiedViaImageFront}
        hasBack={product.verifiedViaImageBack}
        price={price}
      />
      <div className={styles.words}>
        <div className={styles.name}>
          <DisplayNameText
            text={productDisplayName(product)}
            boldStart={boldStart}
            boldLength={boldLength}
            bold={BOLD}
            maxLines={2}
          />
          <DupMark count={dup?.count ?? 1} />
          <UncheckedMark isChecked={product.nameVerified} />
          <Tap className={styles.act} data-reach haptic="medium" testId={`product-options-${id}`} onTap={onOptions}>
            <TuneIcon />
            {t.options}
          </Tap>
        </div>
        <div className={styles.line}>
          <span className={styles.tag} data-lines="1">
            {kindAndSize(t, kinds, product)}
          </span>
          <StockTag bottles={bottles} label={older.stockOf(String(bottles))} />
        </div>
        <div className={styles.foot}>
          <b>{priceText(price)}</b>
          {onTick ? <span className={styles.box}>{isSelected && <CheckIcon />}</span> : <NextIcon width={18} />}
        </div>
        {ofRow && (
          <small className={styles.note} data-below-zero={effectiveStock(row) < 0 || undefined}>
            <StockIcon />
            {ofRow}
          </small>
        )}
        {change && (
          <small className={styles.change}>
            <MoneyIcon />
            <span>{change}</span>
          </small>
        )}
      </div>
    </article>
  )
}
