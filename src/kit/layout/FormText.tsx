import type { ReactNode } from 'react'
import { Tap } from '../controls/Tap.tsx'
import styles from './FormText.module.css'

/** The title over a group of fields or lines. */
export const V2FormSection = ({ title }: { title: string }) => <h2 className={styles.section}>{title}</h2>

/** What a form explains. */
export const V2FormHint = ({ text }: { text: ReactNode }) => <p className={styles.hint}>{text}</p>

/** A small caption over a group in the chat-first screens. */
export const BvSection = ({ caption, top = 12 }: { caption: string; top?: number }) => (
  <h2 className={styles.caption} style={{ marginTop: top }}>
    {caption}
  </h2>
)

interface BvHintProps {
  text: ReactNode
  color?: string
  size?: number
}

export const BvHint = ({ text, color, size = 12 }: BvHintProps) => (
  <p className={styles.bvHint} style={{ color, fontSize: size }}>
    {text}
  </p>
)

interface BvNoteProps {
  text: ReactNode
  kind: 'amber' | 'green' | 'red' | 'soft'
  /** In front, such as "✓". */
  mark?: string
  action?: string
  onAction?: () => unknown
  size?: number
  testId?: string
  actionTestId?: string
}

/** A coloured box with something to know, and perhaps something to do about it. */
export const BvNote = ({ text, kind, mark, action, onAction, size = 13, testId, actionTestId }: BvNoteProps) => (
  <div className={styles.note} data-look="bv" data-kind={kind} data-testid={testId}>
    {mark && <span className={styles.mark}>{mark}</span>}
    <span className={styles.text} style={{ fontSize: size }}>
      {text}
    </span>
    {action && (
      <Tap className={styles.action} testId={actionTestId} onTap={onAction}>
        {action}
      </Tap>
    )}
  </div>
)
