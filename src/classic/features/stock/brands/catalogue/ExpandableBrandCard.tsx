/*
 * Draws one brand as a card with a box for all its sizes, a line of facts, and the sizes
 * themselves while it is open. It keeps no state: what is open or chosen comes in through the
 * props, and each tap goes back out through a callback. What the shop already has is told by the
 * brand's own variants, apart from what is merely chosen.
 */
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { VariantItem } from '#classic/kit/names/VariantItem.tsx'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { categoryEmoji, categoryOf, isAdded, shownBrand } from '#data/stock/brands/catalogue.ts'
import type { SaasBrand } from '#data/stock/brands/SaasBrand.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckCircleIcon, CheckIcon, OpenIcon } from '#kit/icons.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { brandTexts } from '../texts/index.ts'
import styles from './catalogue.module.css'

interface Props {
  brand: SaasBrand
  /** All that the shop lacks of it is chosen. */
  isChosen: boolean
  /**
   * Ids of variants, not of brands. It may hold sizes of other brands, too.
   */
  selected: ReadonlySet<string>
  isOpen: boolean
  onOpen: () => void
  onBrand: () => void
  onVariant: (variantId: string) => void
}

/** "₹180 - ₹620"; "" while nobody knows a price. */
function priceRange({ variants }: SaasBrand): string {
  // A price of 0 counts as unknown: from 0, 180 and 620 the range is "₹180 - ₹620".
  const prices = variants.map(({ sellingPrice }) => sellingPrice).filter((price) => price > 0)
  const [lowest, highest] = [Math.min(...prices), Math.max(...prices)]
  // Must come before the formatting: without prices the lowest is Infinity and the highest
  // -Infinity.
  if (prices.length === 0) return ''
  return prices.length === 1
    ? formatWholeRupees(lowest)
    : `${formatWholeRupees(lowest)} - ${formatWholeRupees(highest)}`
}

/**
 * Three sizes at most, with dots if there are more: of five, the first three and "...".
 */
const someSizes = ({ variants }: SaasBrand): string =>
  variants
    .slice(0, 3)
    .map(({ size }) => sizeLabel(size))
    .join(', ') + (variants.length > 3 ? '...' : '')

/** A brand of the catalogue. It opens to show its sizes. */
export function ExpandableBrandCard({ brand, isChosen, selected, isOpen, onOpen, onBrand, onVariant }: Props) {
  const t = useTexts(brandTexts)
  const older = useTexts(olderTexts)
  const { haptics } = useApp().platform
  const { id, boldStart, boldLength, variants } = brand
  // The frame tells that the shop sells the brand, the box what can still be chosen of it.
  const isIn = variants.some(({ isOnboarded }) => isOnboarded)
  const isWhole = isAdded(brand)
  // Some chosen, but not all that could be: the box shows its tick and reads as 'mixed'.
  const hasSome = variants.some((variant) => selected.has(variant.id))
  // When this is empty, the dot behind it is left out as well.
  const prices = priceRange(brand)
  // The tick of the phone is given here for the sizes; the two taps in the head bring their own.
  const toggle = (variantId: string) => {
    haptics.selection()
    onVariant(variantId)
  }
  // `|| undefined` takes a data attribute away, where false would be written out as "false" and
  // still match a selector for the bare attribute. When the brand is whole the box gets no
  // `onTap`, as nothing is left to choose.
  return (
    <article
      className={styles.card}
      data-added={isIn || undefined}
      data-chosen={isChosen || isIn || undefined}
      data-testid={`brand-${id}`}
    >
      <div className={styles.head}>
        <Tap
          className={styles.check}
          role="checkbox"
          data-whole={isWhole || undefined}
          aria-checked={isWhole || isChosen || (hasSome && 'mixed')}
          aria-label={shownBrand(brand)}
          haptic="selection"
          testId={`brand-${id}-check`}
          onTap={isWhole ? undefined : onBrand}
        >
          <span>{(isWhole || hasSome) && <CheckIcon width={16} />}</span>
        </Tap>
        <Tap
          className={styles.words}
          aria-expanded={isOpen}
          haptic="selection"
          testId={`brand-${id}-open`}
          onTap={onOpen}
        >
          <span className={styles.name}>
            <DisplayNameText
              text={shownBrand(brand)}
              boldStart={boldStart}
              boldLength={boldLength}
              bold={{ fontWeight: 800 }}
              base={{ fontWeight: 500 }}
              maxLines={1}
            />
            {isIn && <Tag tone="good" icon={<CheckCircleIcon />} label={older.added} />}
          </span>
          <small>
            {categoryEmoji(categoryOf(brand))} {categoryOf(brand) ?? older.other} • {t.variants(variants.length)}
          </small>
          <small>
            {prices && <b>{prices}</b>}
            {prices && ' • '}
            {someSizes(brand)}
          </small>
        </Tap>
        <OpenIcon className={styles.arrow} data-open={isOpen || undefined} />
      </div>
      {isOpen && (
        <div className={styles.variants}>
          <p>{t.selectVariants}</p>
          {variants.map((variant) => (
            <VariantItem
              key={variant.id}
              size={variant.size}
              price={variant.sellingPrice}
              isAdded={variant.isOnboarded}
              isSelected={selected.has(variant.id)}
              testId={`variant-${variant.id}`}
              onTap={() => toggle(variant.id)}
            />
          ))}
        </div>
      )}
    </article>
  )
}
