import type { ReactNode } from 'react'
import { type ButtonProps, CustomButton } from '#kit/controls/Button.tsx'
import { SparkleIcon } from '#kit/icons.ts'
import { ProgressBar } from '#kit/layout/ProgressBar.tsx'
import styles from './PagesBeingRead.module.css'

interface Props {
  title: string
  /** What is being done now. */
  status: string
  /** From 0 to 1; 0 when nobody knows. */
  progress: number
  stop?: Pick<ButtonProps, 'label' | 'testId' | 'onTap' | 'danger'>
  /** What can be done besides. */
  children?: ReactNode
  testId: string
}

/** In place of the photos, while the server reads them. */
export const PagesBeingRead = ({ title, status, progress, stop, testId, children }: Props) => (
  <div className={styles.processing} data-testid={testId}>
    <span className={styles.pulse}>
      <SparkleIcon width={48} />
    </span>
    <h2>{title}</h2>
    <p key={status} role="status" className={styles.status}>
      {status}
    </p>
    <ProgressBar done={progress || undefined} total={1} height={6} label={title} />
    {stop && <CustomButton kind="outlined" {...stop} />}
    {children}
  </div>
)
