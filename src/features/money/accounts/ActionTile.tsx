/*
 * A tappable tile with an icon and its label; `Icon` is the component itself, not a finished
 * element, so the tile sets its width.
 */
import type { FunctionComponent, SVGProps } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import styles from './accounts.module.css'

interface Props {
  Icon: FunctionComponent<SVGProps<SVGSVGElement>>
  label: string
  testId: string
  onTap: () => unknown
}

export const ActionTile = ({ Icon, label, testId, onTap }: Props) => (
  <Tap className={styles.tile} testId={testId} onTap={onTap}>
    <Icon width={24} />
    <span>{label}</span>
  </Tap>
)
