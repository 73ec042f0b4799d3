import { type ReactNode, useRef } from 'react'
import shared from '../theme/shared.module.css'
import styles from './ChoiceChips.module.css'
import { Tap } from './Tap.tsx'
import { useChosenInView } from './useChosenInView.ts'

/** `form`: what is chosen stands out more than a filter does. `outlined`: the same, calmer, where several rows stand together. */
type ChipLook = 'older' | 'bv' | 'v2' | 'form' | 'outlined'

interface ChipProps {
  label: string
  selected: boolean
  /** A short mark or an icon before the label. */
  mark?: ReactNode
  look?: ChipLook
  /** What it stands for wants a look. */
  warning?: boolean
  /** More about it, for whoever rests on it. */
  title?: string | undefined
  testId?: string | undefined
  onTap: () => unknown
}

/** One pill that is chosen or not. */
export const Chip = ({ label, selected, mark, look = 'older', warning, title, testId, onTap }: ChipProps) => (
  <Tap
    className={`${styles.chip} ${styles[look] ?? ''}`}
    data-look={look}
    data-reach
    data-warning={warning || undefined}
    aria-pressed={selected}
    title={title}
    haptic={look === 'older' ? 'selection' : undefined}
    testId={testId}
    onTap={onTap}
  >
    {mark}
    {label}
  </Tap>
)

/** The chat-first screens' chip. */
export const BvChip = (props: Omit<ChipProps, 'look' | 'mark'>) => <Chip {...props} look="bv" />

export interface ChoiceItem<Value> {
  readonly value: Value
  readonly label: string
  readonly mark?: ReactNode
  readonly title?: string | undefined
  readonly testId?: string
}

export interface ChoiceChipsProps<Value> {
  items: readonly ChoiceItem<Value>[]
  value: Value | undefined
  /** Also called for the chip that is selected already. */
  onPick: (value: Value) => unknown
  /** One line that scrolls sideways; else the chips wrap. */
  scroll?: boolean
  look?: ChipLook
  /** What is chosen here, read aloud. */
  label?: string
}

export const ChoiceChips = <Value extends string | number>(props: ChoiceChipsProps<Value>) => {
  const { items, value, onPick, scroll, look, label } = props
  const place = useRef<HTMLFieldSetElement>(null)
  useChosenInView(place, value, scroll ?? false)
  return (
    <fieldset ref={place} className={scroll ? styles.scroll : shared.chips8} aria-label={label}>
      {items.map((item, place) => (
        <Chip
          // biome-ignore lint/suspicious/noArrayIndexKey: two chips may stand for the same value
          key={place}
          {...item}
          look={look}
          selected={item.value === value}
          onTap={() => onPick(item.value)}
        />
      ))}
    </fieldset>
  )
}

/** The filters above older lists. */
export const FilterChipRow = (props: Omit<ChoiceChipsProps<string>, 'scroll' | 'look'>) => (
  <ChoiceChips {...props} scroll />
)
