import { formatWholeRupees } from '#core/money/rupees.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckCircleIcon, CheckIcon } from '#kit/icons.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './VariantItem.module.css'

interface Props {
  size: string
  /** In rupees; 0 when nobody knows it. */
  price: number
  /** The shop has it already: it can't be chosen again. */
  isAdded: boolean
  isSelected: boolean
  testId?: string
  onTap: () => void
}

/** One bottle size of a brand, to tick. */
export function VariantItem({ size, price, isAdded, isSelected, testId, onTap }: Props) {
  const { added } = useTexts(olderTexts)
  return (
    <Tap
      className={styles.variant}
      role="checkbox"
      aria-checked={isAdded || isSelected}
      data-added={isAdded || undefined}
      testId={testId}
      onTap={isAdded ? undefined : onTap}
    >
      <span className={styles.box}>{(isAdded || isSelected) && <CheckIcon width={16} />}</span>
      <span className={styles.words}>
        <span>{sizeLabel(size)}</span>
        {price > 0 && <span className={styles.price}>{formatWholeRupees(price)}</span>}
      </span>
      {isAdded && (
        <span className={styles.badge}>
          <CheckCircleIcon width={12} />
          {added}
        </span>
      )}
    </Tap>
  )
}
