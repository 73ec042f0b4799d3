import type { CSSProperties } from 'react'
import { useApp } from '#l10n/useApp.ts'
import styles from './RangeSlider.module.css'

type Ends = readonly [from: number, to: number]

interface Props {
  min: number
  max: number
  step: number
  value: Ends
  /** Read aloud with each end. */
  labels: readonly [from: string, to: string]
  /** Both ends get it, with "-from" and "-to". */
  testId: string
  onChange: (value: Ends) => void
}

/** From one value to another. */
export function RangeSlider({ min, max, step, value: [from, to], labels, testId, onChange }: Props) {
  const { haptics } = useApp().platform
  const share = (value: number) => `${((value - min) / (max - min)) * 100}%`
  const shared = { type: 'range', min, max, step, onPointerUp: () => haptics.selection() } as const
  return (
    <div className={styles.slider} style={{ '--from': share(from), '--to': share(to) } as CSSProperties}>
      <input
        {...shared}
        aria-label={labels[0]}
        data-testid={`${testId}-from`}
        value={from}
        // With both at the upper end only this one can still move.
        style={{ zIndex: from === max ? 1 : undefined }}
        onChange={({ target }) => onChange([Math.min(Number(target.value), to), to])}
      />
      <input
        {...shared}
        aria-label={labels[1]}
        data-testid={`${testId}-to`}
        value={to}
        onChange={({ target }) => onChange([from, Math.max(Number(target.value), from)])}
      />
    </div>
  )
}
