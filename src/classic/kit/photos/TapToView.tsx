import type { ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { kitTexts } from '../texts/index.ts'
import styles from './TapToView.module.css'

interface Props {
  testId: string
  onTap: (() => unknown) | undefined
  /** The photo, 120 pixels high. */
  children: ReactNode
}

/** A photo among an older screen's details. It opens when it is tapped, and says so. */
export function TapToView({ testId, onTap, children }: Props) {
  const { tapToView } = useTexts(kitTexts)
  return (
    <Tap className={styles.picture} testId={testId} onTap={onTap}>
      {children}
      <span className={styles.badge}>{tapToView}</span>
    </Tap>
  )
}
