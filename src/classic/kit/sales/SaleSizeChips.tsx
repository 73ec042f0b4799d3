import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './SaleChoice.module.css'

const SIZES = ['90ML', '180ML', '375ML', '750ML', '1000ML', '1500ML'].map((size) => ({ value: size, label: size }))

interface Props {
  value: string | undefined
  /** Also called for the size that is chosen already. */
  onPick: (size: string) => unknown
}

/** Of which bottles the register's page tells, on older screens. */
export function SaleSizeChips({ value, onPick }: Props) {
  const { size } = useTexts(olderTexts)
  return (
    <section className={styles.sizes}>
      <h2>{size}</h2>
      <ChoiceChips items={SIZES} value={value} onPick={onPick} label={size} />
    </section>
  )
}
