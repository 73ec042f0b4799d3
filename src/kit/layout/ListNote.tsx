import styles from './ListNote.module.css'

interface Props {
  text: string
  /** The list couldn't be had, or nobody may see it. */
  isBad?: boolean | undefined
}

/** In the place of a list or a part of a page: that there is nothing, or why. A whole page has `StateView`. */
export const ListNote = ({ text, isBad }: Props) => (
  <p className={styles.note} data-bad={isBad || undefined} role="status">
    {text}
  </p>
)
