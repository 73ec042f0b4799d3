/*
 * Draws the state of an availability check as a line of text with an icon and as a sign for the
 * field's end. Both tell three cases of `free` apart, so that what isn't known yet doesn't look
 * taken.
 */
import { Ring } from '#kit/controls/Ring.tsx'
import { CheckCircleIcon, ErrorMarkIcon, InfoIcon } from '#kit/icons.ts'
import ErrorFilled from '~icons/ic/baseline-error'
import Swap from '~icons/ic/baseline-swap-horiz'
import CheckOutline from '~icons/ic/outline-check-circle'
import styles from './AvailabilityNote.module.css'

/** `free` is undefined until it is known. */
interface Known {
  free: boolean | undefined
}

/** The line below the field. */
export function AvailabilityNote({ text, free }: Known & { text: string }) {
  // Undefined is tested first, as it would otherwise fall in with false and get the error mark.
  const Icon = free === undefined ? InfoIcon : free ? CheckOutline : ErrorMarkIcon
  return (
    <span className={styles.note} data-free={free}>
      <Icon />
      {text}
    </span>
  )
}

/** The sign at the field's end. */
export function AvailabilitySign(props: Known & { isChecking: boolean; needsTransfer?: boolean | undefined }) {
  // The order decides: a running check hides any verdict, and a needed transfer goes before
  // `free`, whatever that says.
  const { free, isChecking, needsTransfer } = props
  if (isChecking) return <Ring />
  if (needsTransfer) return <Swap className={styles.transfer} />
  if (free === undefined) return null
  return free ? <CheckCircleIcon className={styles.free} /> : <ErrorFilled className={styles.taken} />
}
