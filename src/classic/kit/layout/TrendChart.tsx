import type { CSSProperties } from 'react'
import styles from './TrendChart.module.css'

interface Props {
  /** What it shows, read aloud. */
  label: string
  /** One point each, at equal distances. */
  values: readonly number[]
  /** Below a point; '' for none. */
  labelAt: (at: number) => string
  /** Beside a line of the grid; '' for none. */
  valueLabel: (value: number) => string
  /** Between two lines of the grid. */
  step: number
  /** The value at the upper edge. What lies above it is drawn at that edge. */
  top: number
  /** Marks every point. */
  dots?: boolean
  /** The line's colour. */
  tone?: string
  /** More lines over the same steps. */
  others?: readonly { readonly values: readonly number[]; readonly tone: string }[]
  height?: number
  testId?: string
}

const SIDE = 100

/** One line over equal steps of time, from 0 upwards. */
export function TrendChart({ label, values, labelAt, valueLabel, step, top, ...props }: Props) {
  const { dots, tone = 'var(--accent)', others = [], height = 200, testId } = props
  const x = (at: number) => (values.length < 2 ? SIDE / 2 : (at / (values.length - 1)) * SIDE)
  const y = (value: number) => SIDE - (top > 0 ? Math.min(Math.max(value / top, 0), 1) : 0) * SIDE
  const pointsOf = (some: readonly number[]) => some.map((value, at) => `${x(at)} ${y(value)}`)
  const points = pointsOf(values)
  const grid = step > 0 ? Array.from({ length: Math.floor(top / step) + 1 }, (_, at) => at * step) : []
  return (
    <div
      className={styles.chart}
      style={{ '--tone': tone, '--height': `${height}px` } as CSSProperties}
      role="img"
      aria-label={`${label}: ${values.map((value, at) => `${labelAt(at)} ${value}`.trim()).join(', ')}`}
      data-testid={testId}
    >
      <div className={styles.values}>
        {grid.map((value) => (
          <span key={value} style={{ top: `${y(value)}%` }}>
            {valueLabel(value)}
          </span>
        ))}
      </div>
      {/* Drawn as wide as its place; lines and dots keep their own measure. */}
      <svg viewBox={`0 0 ${SIDE} ${SIDE}`} preserveAspectRatio="none" aria-hidden="true">
        {grid.map((value) => (
          <path key={value} className={styles.grid} d={`M0 ${y(value)}H${SIDE}`} />
        ))}
        {points.length > 0 && (
          <>
            {others.length === 0 && (
              <path
                className={styles.area}
                d={`M${x(0)} ${SIDE}L${points.join('L')}L${x(values.length - 1)} ${SIDE}Z`}
              />
            )}
            <path className={styles.line} d={`M${points.join('L')}`} />
            {others.map((other) => (
              <path
                key={other.tone}
                className={styles.line}
                style={{ '--tone': other.tone } as CSSProperties}
                d={`M${pointsOf(other.values).join('L')}`}
              />
            ))}
          </>
        )}
        {(dots || points.length === 1) && (
          <>
            <path className={styles.dots} d={points.map((point) => `M${point}h0`).join('')} />
            <path className={styles.hearts} d={points.map((point) => `M${point}h0`).join('')} />
          </>
        )}
      </svg>
      <div className={styles.labels}>
        {values.map(
          (_value, at) =>
            labelAt(at) && (
              // biome-ignore lint/suspicious/noArrayIndexKey: each has its place
              <span key={at} style={{ left: `${x(at)}%` }}>
                {labelAt(at)}
              </span>
            ),
        )}
      </div>
    </div>
  )
}
