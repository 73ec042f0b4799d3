import type { CSSProperties } from 'react'
import { RulerIcon } from '#kit/icons.ts'
import type { DashboardSummary } from '#unopened/homes/dashboard/DashboardSummary.ts'
import { coveragePills } from '../salesmanFigures.ts'
import styles from './coverage.module.css'

/** How many of the shop's products were sold, and in which sizes. */
export function Coverage({ summary }: { summary: DashboardSummary }) {
  const { uniqueProductsSold: sold, totalStockedProducts: all } = summary
  const pills = coveragePills(summary)
  return (
    <span className={styles.coverage}>
      <span className={styles.head}>
        <RulerIcon width={14} />
        <b>SIZE COVERAGE</b>
        <AnimatedCoverageCount count={sold} total={all} />
      </span>
      {/* Other sizes fill anew, one after the other. */}
      <span
        key={JSON.stringify(pills)}
        className={pills[0]?.label ? styles.named : styles.bar}
        style={{ '--count': pills.length } as CSSProperties}
        data-testid="home-coverage"
      >
        {pills.map(({ label, isCovered }, at) => (
          <span
            // biome-ignore lint/suspicious/noArrayIndexKey: they never change places
            key={at}
            className={styles.pill}
            style={{ '--at': at } as CSSProperties}
            data-covered={isCovered || undefined}
          >
            <span>{label}</span>
          </span>
        ))}
      </span>
    </span>
  )
}

/** Counts up to it. Read aloud, it is there at once. */
const AnimatedCoverageCount = ({ count, total }: { count: number; total: number }) => (
  <span className={styles.count} role="img" aria-label={`${count} of ${total} covered`}>
    <b style={{ '--covered': count } as CSSProperties} /> of {total} covered
  </span>
)
