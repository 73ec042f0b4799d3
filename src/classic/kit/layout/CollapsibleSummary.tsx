import { type ReactNode, useState } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import { OpenIcon } from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import styles from './CollapsibleSummary.module.css'

interface Props {
  /** Under this name the phone remembers whether it was open. */
  id: string
  header: ReactNode
  /** Beside it: a button of its own. */
  aside?: ReactNode
  testId?: string
  children: ReactNode
}

/** A card whose details open and close below its first line. */
export function CollapsibleSummary({ id, header, aside, testId, children }: Props) {
  const { preferences } = useApp().platform
  const key = `summary_open_${id}`
  const [isOpen, setOpen] = useState(() => preferences.getString(key) !== 'false')
  const toggle = () => {
    setOpen(!isOpen)
    preferences.setString(key, String(!isOpen))
  }
  return (
    <section className={styles.card} data-open={isOpen || undefined}>
      <div className={styles.top}>
        <Tap className={styles.header} aria-expanded={isOpen} testId={testId} onTap={toggle}>
          <span className={shared.rest}>{header}</span>
          <OpenIcon className={styles.arrow} width={24} />
        </Tap>
        {aside}
      </div>
      <div className={styles.fold} inert={!isOpen}>
        <div className={styles.details}>{children}</div>
      </div>
    </section>
  )
}
