import type { ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckCircleIcon } from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import styles from './SizeRangeRow.module.css'

interface Props {
  icon: ReactNode
  title: string
  subtitle?: string
  done?: boolean
  metrics?: readonly { icon: ReactNode; text: string }[]
  status?: string
  statusChecked?: boolean
  chip?: string
  chipDone?: boolean
  testId?: string
  onTap?: () => unknown
}

/** One range of bottle sizes in a set-up screen; its icon turns green when the range is done. */
export const SizeRangeRow = ({
  icon,
  title,
  subtitle,
  done,
  metrics,
  status,
  statusChecked,
  chip,
  ...props
}: Props) => (
  <Tap className={styles.row} data-look="older" testId={props.testId} onTap={props.onTap}>
    <span className={styles.icon} data-done={done || undefined}>
      {icon}
    </span>
    <span className={shared.words}>
      <span className={styles.title}>{title}</span>
      {subtitle && <span className={styles.small}>{subtitle}</span>}
      {metrics && (
        <span className={styles.metrics}>
          {metrics.map(({ icon, text }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: while the stock loads, both say "—"
            <span key={at}>
              {icon}
              {text}
            </span>
          ))}
        </span>
      )}
      {status && (
        <span className={styles.small}>
          {statusChecked && <CheckCircleIcon width={14} />}
          {status}
        </span>
      )}
    </span>
    {chip && (
      <span className={styles.chip} data-done={props.chipDone || undefined}>
        {chip}
      </span>
    )}
  </Tap>
)
