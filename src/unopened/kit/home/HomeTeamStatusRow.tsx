/*
 * Draws one member of a team with a mark for whether their entry is in.
 */
import styles from '#classic/kit/home/home.module.css'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { CheckIcon, CloseIcon } from '#kit/icons.ts'

interface Props {
  name: string
  submitted: boolean
  /** In rupees. */
  amount?: number | undefined
}

/**
 * An amount shows only beside a submitted entry: for a missing one it is left out even when given.
 * The data-missing attribute is there with an empty value or not at all, so a stylesheet can go by
 * its presence.
 */
export function HomeTeamStatusRow({ name, submitted, amount }: Props) {
  const Mark = submitted ? CheckIcon : CloseIcon
  return (
    <div className={styles.member} data-missing={submitted ? undefined : ''}>
      <span className={styles.mark}>
        <Mark width={15} />
      </span>
      <span>{name}</span>
      {!submitted && <b className={styles.badge}>Missing</b>}
      {submitted && amount !== undefined && <b className={styles.price}>{formatWholeRupees(amount)}</b>}
    </div>
  )
}
