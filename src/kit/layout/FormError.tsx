import styles from './FormError.module.css'

interface Props {
  /** "" or nothing: all is well. */
  text: string | undefined
  /** Nothing is wrong, but nobody knows yet. */
  isOpen?: boolean
  testId?: string
}

/** What is wrong with a form as a whole, above its button. What is wrong with one field stands at that field. */
export const FormError = ({ text, isOpen, testId }: Props) =>
  text ? (
    <p
      key={text}
      ref={bringIntoView}
      className={styles.error}
      role="alert"
      data-open={isOpen || undefined}
      data-testid={testId}
    >
      {text}
    </p>
  ) : null

/** A form may be longer than the screen: a tap on its button that seems to do nothing is tapped again. */
const bringIntoView = (box: HTMLElement | null) => box?.scrollIntoView({ block: 'nearest' })
