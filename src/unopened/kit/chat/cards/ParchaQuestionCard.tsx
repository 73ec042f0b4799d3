import styles from '#kit/chat/cards/QuestionCards.module.css'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon } from '#kit/icons.ts'
import type { ParchaQuestion } from '#unopened/chat/chat/ParchaQuestion.ts'

interface Props {
  question: ParchaQuestion
  /** The number of the option that was answered last, from 1. */
  chosen: number | undefined
  onAnswer: (option: number) => void
}

/** What the desk asks about a supplier's slip. Another answer may follow the first. */
export const ParchaQuestionCard = ({ question, chosen, onAnswer }: Props) => (
  <section lang="hi">
    <header className={styles.head}>
      <span className={styles.code}>{question.code}</span>
      <span className={styles.headline} data-lines="1">
        {question.labels.join(' · ')}
      </span>
    </header>
    <p className={styles.text}>{question.text}</p>
    <ol className={styles.options}>
      {question.options.map((option, at) => {
        const number = at + 1
        const isChosen = number === chosen
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: two options may read the same, and none ever moves
          <li key={at}>
            <Tap
              className={styles.option}
              aria-pressed={isChosen}
              testId={`parcha-option-${number}`}
              onTap={() => onAnswer(number)}
            >
              <span className={styles.number}>{isChosen ? <CheckIcon width={14} /> : number}</span>
              {option}
            </Tap>
          </li>
        )
      })}
    </ol>
    {chosen !== undefined && <p className={styles.answered}>जवाब गया — बदलना हो तो दूसरा विकल्प दबाएँ</p>}
  </section>
)
