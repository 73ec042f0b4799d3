import styles from './SumLine.module.css'

interface Props {
  label: string
  amount: string
  testId?: string
}

/** Below several amounts: what they come to. */
export const SumLine = ({ label, amount, testId }: Props) => (
  <p className={styles.sum}>
    {label}
    <b data-testid={testId}>{amount}</b>
  </p>
)
