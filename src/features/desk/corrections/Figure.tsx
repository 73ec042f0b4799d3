import shared from '#kit/theme/shared.module.css'
import styles from './review.module.css'

interface Props {
  label: string
  figure: string
  testId: string
}

/** One of the figures that the user compares. */
export const Figure = ({ label, figure, testId }: Props) => (
  <p data-testid={testId}>
    <span className={shared.soft}>{label}: </span>
    <strong className={styles.figure}>{figure}</strong>
  </p>
)
