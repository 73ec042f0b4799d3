import styles from './V2Bubble.module.css'

/** In small letters, what one should know beside the text. */
export const BubbleNote = ({ text, testId }: { text: string; testId: string }) => (
  <p className={styles.note} data-testid={testId}>
    {text}
  </p>
)
