import type { CSSProperties } from 'react'
import styles from './BarChart.module.css'

interface BarGroup {
  /** Below it; '' for none. */
  readonly label: string
  readonly bars: readonly { readonly value: number; readonly tone: string }[]
}

interface Props {
  /** What it shows, read aloud. */
  label: string
  groups: readonly BarGroup[]
  /** The value at the upper edge. */
  top: number
  /** Beside a line of the grid. */
  valueLabel: (value: number) => string
  height?: number
  testId?: string
}

const LINES = [0, 1, 2, 3, 4]

/** Figures beside each other, from 0 upwards. */
export const BarChart = ({ label, groups, top, valueLabel, height = 200, testId }: Props) => (
  <div
    className={styles.chart}
    style={{ '--height': `${height}px` } as CSSProperties}
    role="img"
    aria-label={`${label}: ${groups.map(({ label, bars }) => `${label} ${bars.map(({ value }) => value).join(' ')}`.trim()).join(', ')}`}
    data-testid={testId}
  >
    <div className={styles.values}>
      {LINES.map((line) => (
        <span key={line}>{valueLabel((top * line) / 4)}</span>
      ))}
    </div>
    <div className={styles.plot}>
      {groups.map(({ bars }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: each has its place
        <div key={at} className={styles.group}>
          {bars.map(({ value, tone }, place) => (
            <i
              // biome-ignore lint/suspicious/noArrayIndexKey: each has its place
              key={place}
              style={{ '--share': `${Math.min(Math.max(value / top, 0), 1) * 100}%`, '--tone': tone } as CSSProperties}
            />
          ))}
        </div>
      ))}
    </div>
    <div className={styles.labels} data-sparse={groups.some((group) => !group.label) || undefined}>
      {groups.map((group, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: each has its place
        <span key={at}>{group.label}</span>
      ))}
    </div>
  </div>
)
