import { useEffect, useRef } from 'react'
import type { JhagdaNatija } from '#data/sale-sheets/JhagdaNatija.ts'
import styles from './rows.module.css'

const seen = new WeakSet<JhagdaNatija>()

/** Why the approval was refused, above the rows. */
export function Refused({ jhagda, text }: { jhagda: JhagdaNatija; text: string }) {
  const banner = useRef<HTMLParagraphElement>(null)
  // The button stands below the last row. Once only: the list draws this anew whenever it scrolls back.
  useEffect(() => {
    if (!seen.has(jhagda)) banner.current?.scrollIntoView({ block: 'nearest' })
    seen.add(jhagda)
  }, [jhagda])
  return (
    <p ref={banner} className={styles.refused} data-testid="parcha-jhagda">
      {text}
    </p>
  )
}
