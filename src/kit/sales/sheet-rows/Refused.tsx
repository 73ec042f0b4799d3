import { type ReactNode, useEffect, useRef } from 'react'
import { painted } from '#core/async/painted.ts'
import type { JhagdaNatija } from '#data/sales/sale-sheets/JhagdaNatija.ts'
import styles from './rows.module.css'

const seen = new WeakSet<object>()

interface Props {
  jhagda: JhagdaNatija
  text: string
  /** What the user can do about it. */
  help?: ReactNode
}

/** Why the approval was refused, above the rows. */
export function Refused({ jhagda, text, help }: Props) {
  const banner = useRef<HTMLDivElement>(null)
  // Who counts a row further down stays there.
  const { refusal } = jhagda
  // The button stands below the last row. Once only: the list draws this anew whenever it scrolls back.
  useEffect(() => {
    if (seen.has(refusal)) return
    seen.add(refusal)
    // A chat that stands at its end goes back there while it takes in the refused sheet.
    void painted().then(() => banner.current?.scrollIntoView({ block: 'nearest' }))
  }, [refusal])
  return (
    <div ref={banner} className={styles.refused}>
      <p data-testid="parcha-jhagda">{text}</p>
      {help && <div className={styles.help}>{help}</div>}
    </div>
  )
}
