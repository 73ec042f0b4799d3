import type { ReactNode } from 'react'
import styles from './ChatMessageText.module.css'

interface Props {
  text: string
  size?: number
  /** Stands in the last line, where there is room. */
  end?: ReactNode
  testId?: string
}

/** What a message says. */
export const ChatMessageText = ({ text, size = 16, end, testId }: Props) => (
  <p className={styles.text} style={{ fontSize: size }} dir="auto" data-testid={testId}>
    {text}
    {end}
  </p>
)
