/*
 * Shows whether something is free in two places, a line of text and a sign, both of which tell
 * "not known yet" (undefined) apart from "taken" (false).
 */
import CheckFilled from '~icons/ic/baseline-check-circle'
import ErrorFilled from '~icons/ic/baseline-error'
import ErrorOutline from '~icons/ic/baseline-error-outline'
import Swap from '~icons/ic/baseline-swap-horiz'
import CheckOutline from '~icons/ic/outline-check-circle'
import Info from '~icons/ic/outline-info'
import styles from './AvailabilityNote.module.css'
import { Ring } from './Ring.tsx'

/** `free` is undefined until it is known. */
interface Known {
  free: boolean | undefined
}

/** The line below the field. */
export function AvailabilityNote({ text, free }: Known & { text: string }) {
  // Undefined has to be asked for first, since a plain truth test would show it as taken.
  const Icon = free === undefined ? Info : free ? CheckOutline : ErrorOutline
  return (
    <span className={styles.note} data-free={free}>
      <Icon />
      {text}
    </span>
  )
}

/** The sign at the field's end. */
export function AvailabilitySign(props: Known & { isChecking: boolean; needsTransfer?: boolean | undefined }) {
  const { free, isChecking, needsTransfer } = props
  // The order decides: a running check hides an older answer, and a needed transfer goes before
  // both free and taken.
  if (isChecking) return <Ring />
  if (needsTransfer) return <Swap className={styles.transfer} />
  if (free === undefined) return null
  return free ? <CheckFilled className={styles.free} /> : <ErrorFilled className={styles.taken} />
}
