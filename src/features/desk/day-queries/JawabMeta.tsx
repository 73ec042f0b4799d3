/*
 * Draws the line above the question: its category, its place, a check mark once it is answered
 * and, unless the sheet is wide, the button that raises or lowers the sheet. It reads the sheet's
 * state but leaves moving it to the caller's onOpen.
 */
import { observer } from 'mobx-react-lite'
import type { Sawaal } from '#data/desk/day-queries/SawaalDinPoora.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckCircleIcon, LessIcon, OpenIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './JawabSheet.module.css'
import { questionPlace } from './questionLook.ts'
import type { SheetMotion } from './SheetMotion.ts'

interface Props {
  question: Sawaal
  sheet: SheetMotion
  isTyping: boolean
  onOpen: (isOpen: boolean) => void
}

/**
 * The check mark stands for the answer in the day, not for an option just tapped, so it appears
 * only when a save or a new reading has replaced the day.
 */
export const JawabMeta = observer(function JawabMeta({ question, sheet, isTyping, onOpen }: Props) {
  const { configText } = useApp().get(Bhasha)
  const { isWide, isOpen } = sheet
  // The icon and the spoken label change with the state; the visible words stand there only while
  // the sheet is down.
  const Arrow = isOpen ? OpenIcon : LessIcon
  return (
    <>
      {!isWide && !isTyping && <div className={styles.handle} />}
      <div className={styles.meta}>
        <Tag tone="warn" label={configText(`dq.cat.${question.category}`)} />
        <span className={styles.place}>{questionPlace(question, configText)}</span>
        {question.answer && <CheckCircleIcon className={styles.done} width={20} />}
        {!isWide && (
          <Tap
            className={styles.pill}
            data-reach
            aria-label={configText(isOpen ? 'dq.slide_down' : 'dq.slide_up_answer')}
            testId="sawaal-sarkao"
            onTap={() => onOpen(!isOpen)}
          >
            <Arrow className={isOpen ? undefined : styles.arrow} width={22} />
            {!isOpen && configText('dq.answer_up')}
          </Tap>
        )}
      </div>
    </>
  )
})
