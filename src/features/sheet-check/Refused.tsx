import { useEffect, useRef } from 'react'
import type { JhagdaNatija } from '#data/sale-sheets/JhagdaNatija.ts'
import styles from './rows.module.css'

const seen = new WeakSet<JhagdaNatija>()

interface Props {
  jhagda: JhagdaNatija
  text: string
  /** What helps, where no row can be answered. */
  help?: string | undefined
}

/** Why the approval was refused, above the rows. */
export function Refused({ jhagda, text, help }: Props) {
  const banner = useRef<HTMLDivElement>(null)
  // The button stands below the last row. Once only: the list draws this anew whenever it scrolls back.
  useEffect(() => {
    if (!seen.has(jhagda)) banner.current?.scrollIntoView({ block: 'nearest' })
    seen.add(jhagda)
  }, [jhagda])
  return (
    <div ref={banner} className={styles.refused}>
      <p data-testid="parcha-jhagda">{text}</p>
      {help && <p className={styles.help}>{help}</p>}
    </div>
  )
}
