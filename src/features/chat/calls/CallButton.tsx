import type { FunctionComponent, SVGProps } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import styles from './CallButton.module.css'

interface Props {
  Icon: FunctionComponent<SVGProps<SVGSVGElement>>
  label: string
  /** `on`: what it stands for is on now. */
  look?: 'plain' | 'on' | 'end' | 'accept'
  testId: string
  onTap: (() => unknown) | undefined
}

/** A round button on the dark ground of a call, with its name below. */
export const CallButton = ({ Icon, label, look = 'plain', testId, onTap }: Props) => (
  <Tap className={styles.button} data-kind={look} testId={testId} onTap={onTap}>
    <span className={styles.round}>
      <Icon width={26} />
    </span>
    <span className={styles.label} data-lines="4">
      {label}
    </span>
  </Tap>
)
