import styles from './StepText.module.css'

interface Props {
  /** What the step does, as one would say it in the shop. */
  plain?: string
  /** What it is about. */
  figures?: readonly string[]
  /** What other papers say of them, line by line. */
  differs?: readonly string[]
  /** Its exact meaning. */
  exact?: string
}

/** What the question before a step says: people who read little answer by its figure. */
export const StepText = ({ plain, figures = [], differs = [], exact }: Props) => (
  <div className={styles.text}>
    {plain && <p>{plain}</p>}
    {figures.length > 0 && (
      <p className={styles.figures} data-several={figures.length > 1 || undefined}>
        {figures.map((figure) => (
          <strong key={figure}>{figure}</strong>
        ))}
      </p>
    )}
    {differs.map((line) => (
      <p key={line}>{line}</p>
    ))}
    {exact && <small>{exact}</small>}
  </div>
)
