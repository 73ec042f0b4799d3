import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import styles from './SaleChoice.module.css'

const SIZES = ['90ML', '180ML', '375ML', '750ML', '1000ML', '1500ML'].map((size) => ({ value: size, label: size }))

interface Props {
  value: string | undefined
  /** Also called for the size that is chosen already. */
  onPick: (size: string) => unknown
}

/** Of which bottles the register's page tells, on older screens. */
export const SaleSizeChips = ({ value, onPick }: Props) => (
  <section className={styles.sizes}>
    <h2>Size</h2>
    <ChoiceChips items={SIZES} value={value} onPick={onPick} label="Size" />
  </section>
)
