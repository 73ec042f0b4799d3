/*
 * Draws rows of buttons of which the chosen one is marked by `aria-pressed`. The choice belongs to
 * the caller: a tap only reports a value, and the mark moves once the new one comes back as a
 * prop. `BvSegment` feeds its fixed periods through `Segment`, while `BvSizeTabs` draws a row of
 * its own.
 */
import { useRef } from 'react'
import styles from './Segment.module.css'
import type { TabItem } from './Tabs.tsx'
import { Tap } from './Tap.tsx'
import { useChosenInView } from './useChosenInView.ts'

interface SegmentProps<Value> {
  /**
   * Each `value` is also the React key, so no two may be equal. `icon` and `mark` of an item
   * aren't drawn here.
   */
  items: readonly TabItem<Value>[]
  /**
   * With undefined, or a value that no item has, no button is pressed.
   */
  value: Value | undefined
  /**
   * Its result is handed on to `Tap`: return the promise, and further taps on that button wait for
   * it.
   */
  onPick: (value: Value) => unknown
  label?: string
  look?: 'bv' | 'v2'
  testId?: string
}

/** A few choices on one track. */
export const Segment = <Value extends string>({
  items,
  value,
  onPick,
  label,
  look = 'bv',
  testId,
}: SegmentProps<Value>) => (
  <fieldset className={styles.track} data-look={look} aria-label={label} data-testid={testId}>
    {items.map((item) => (
      <Tap
        key={item.value}
        className={styles.segment}
        data-reach
        aria-pressed={item.value === value}
        testId={item.testId}
        onTap={() => onPick(item.value)}
      >
        {item.label}
      </Tap>
    ))}
  </fieldset>
)

/**
 * Keep it equal to the values in `bvPeriods`: the cast in `BvSegment` hides a difference from the
 * type checker.
 */
export type BvPeriod = 'Day' | 'Week' | 'Month' | 'Custom'

// The chat-first screens speak Hindi in every language.
const bvPeriods = [
  { value: 'Day', label: 'दिन' },
  { value: 'Week', label: 'सप्ताह' },
  { value: 'Month', label: 'महीना' },
  { value: 'Custom', label: 'चुनें' },
] as const

/** The chat-first screens' period. */
export const BvSegment = (props: { selected: string; onSelect: (period: BvPeriod) => unknown }) => (
  <Segment<string> items={bvPeriods} value={props.selected} onPick={(period) => props.onSelect(period as BvPeriod)} />
)

interface BvSizeTabsProps {
  sizes: readonly string[]
  selected: string
  /**
   * The chosen size shows no mark even if it is in here: with 180 done and selected, its mark
   * appears only after a move to 750.
   */
  done: ReadonlySet<string>
  onSelect: (size: string) => unknown
}

/** Many sizes scroll sideways. */
export function BvSizeTabs({ sizes, selected, done, onSelect }: BvSizeTabsProps) {
  const place = useRef<HTMLFieldSetElement>(null)
  useChosenInView(place, selected)
  return (
    <fieldset ref={place} className={styles.sizes} data-look="bv">
      {sizes.map((size) => (
        <Tap key={size} className={styles.size} aria-pressed={size === selected} onTap={() => onSelect(size)}>
          {size}
          {done.has(size) && size !== selected && <span className={styles.done} />}
        </Tap>
      ))}
    </fieldset>
  )
}
