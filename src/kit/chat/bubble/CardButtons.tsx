import type { FunctionComponent, ReactNode, SVGProps } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import styles from './V2Bubble.module.css'

/** What can be done about a notice, side by side. */
export const CardButtons = ({ children }: { children: ReactNode }) => <div className={styles.buttons}>{children}</div>

interface Props {
  label: string
  testId: string
  onTap: () => void
  Icon?: FunctionComponent<SVGProps<SVGSVGElement>>
  /** "quiet" is for leaving things as they are, "text" stands alone in a line. */
  kind?: 'button' | 'quiet' | 'text'
}

export const CardButton = ({ label, testId, onTap, Icon, kind = 'button' }: Props) => (
  <Tap className={styles[kind]} testId={testId} onTap={onTap}>
    {Icon && <Icon width={18} />}
    {label}
  </Tap>
)
