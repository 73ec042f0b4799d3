/*
 * Shows a bare text as a `Tap` in the `bv` look; without `danger` its attribute is left out, not
 * set to false.
 */
import styles from './BvLink.module.css'
import { Tap } from './Tap.tsx'

interface BvLinkProps {
  text: string
  danger?: boolean
  fontSize?: number
  testId?: string
  onTap: () => unknown
}

export const BvLink = ({ text, danger, fontSize, testId, onTap }: BvLinkProps) => (
  <Tap
    className={styles.link}
    data-look="bv"
    data-danger={danger || undefined}
    style={{ fontSize }}
    testId={testId}
    onTap={onTap}
  >
    {text}
  </Tap>
)
