import styles from './StepText.module.css'

interface Props {
  /** What the step does, as one would say it in the shop. */
  plain?: string
  /** What it is about. */
  figures?: readonly string[]
  /** What another paper says of them. */
  differs?: string
  /** Its exact meaning. */
  exact?: string
}

/** What the question before a step says: people who read little answer by its figure. */
export const StepText = ({ plain, figures = [], differs, exact }: Props) => (
  <div className={styles.text}>
    {plain && <p>{plain}</p>}
    {figures.length > 0 && (
      <p className={styles.figures} data-several={figures.length > 1 || undefined}>
        {figures.map((figure) => (
          <strong key={figure}>{figure}</strong>
        ))}
      </p>
    )}
    {differs && <p data-testid="step-differs">{differs}</p>}
    {exact && <small>{exact}</small>}
  </div>
)
