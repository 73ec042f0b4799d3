/*
 * Draws one question as a card: where it belongs, its text, and below that either the answer with
 * who gave it and when, or a few of its choices. It holds no state, and the caller decides through
 * `onTap` whether a tap does anything.
 */
import { formatClock12h } from '#core/time/clockText.ts'
import type { Sawaal } from '#data/desk/day-queries/SawaalDinPoora.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckCircleIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './queries.module.css'
import { optionsOf, questionPlace } from './questionLook.ts'

/**
 * Choices beyond this are dropped without a hint: of five, the first three are shown.
 */
const MOST_OPTIONS = 3

export function SawaalCard({ question, onTap }: { question: Sawaal; onTap: (() => Promise<void>) | undefined }) {
  const { configText } = useApp().get(Bhasha)
  // Its presence switches the whole lower row, so an answered card no longer shows its choices. An
  // answer without a time still shows its name, with the time left blank.
  const { answer } = question
  return (
    <Card look="v2" pad={14} testId={`sawaal-${question.key}`} onTap={onTap}>
      <span className={styles.head}>
        <span>{questionPlace(question, configText)}</span>
        {answer && <CheckCircleIcon className={styles.done} width={20} />}
      </span>
      <span className={styles.question}>{question.text}</span>
      <span className={styles.options}>
        {answer ? (
          <>
            <Tag tone="good" label={configText('dq.your_answer', { v: answer.value })} />
            {configText('dq.answered_by', {
              name: answer.by,
              time: answer.answeredAt ? formatClock12h(answer.answeredAt) : '',
            })}
          </>
        ) : (
          optionsOf(question)
            .slice(0, MOST_OPTIONS)
            .map(({ choice, text }) => <Tag key={choice} label={text} />)
        )}
      </span>
    </Card>
  )
}
