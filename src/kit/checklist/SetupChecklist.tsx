/*
 * Draws a titled list of setup tasks, split by `done` into two sides of which one is shown at a
 * time. Two states drive it: which side is shown, and whether its rows are unfolded. Framed, the
 * chips stay visible and a button below them unfolds the rows; compact, the title itself is that
 * button and the chips come only with the rows. Sides and counts are worked out again with each
 * draw, so a task that gets done moves over by itself.
 */
import { type ReactNode, useState } from 'react'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ChoiceChips } from '../controls/ChoiceChips.tsx'
import { Tap } from '../controls/Tap.tsx'
import { ChecklistIcon, CloseIcon, LessIcon, OpenIcon } from '../icons.ts'
import styles from './SetupChecklist.module.css'
import { checklistTexts } from './texts/index.ts'

export interface SetupChecklistEntry {
  /**
   * It is the React key of the row, so no two entries on the same side may share a name.
   */
  readonly name: string
  readonly done: boolean
  readonly row: ReactNode
}

interface Props {
  /** Its element keys begin with it. */
  id: string
  title: string
  /** At the end of the title: how much is done. */
  trailing: ReactNode
  entries: readonly SetupChecklistEntry[]
  /** Without a frame, and folded down to its title. */
  compact?: boolean
  /** It starts unfolded, where nothing else waits for the user. */
  startsOpen?: boolean
  /** Brings a button that closes it. */
  onDismiss?: (() => unknown) | undefined
  testId?: string
}

/** What is done and what is open. It starts folded, with what is open. */
export function SetupChecklist({
  id,
  title,
  trailing,
  entries,
  compact = false,
  startsOpen = false,
  onDismiss,
  testId,
}: Props) {
  const t = useTexts(checklistTexts)
  const { close } = useTexts(commonTexts)
  const [showDone, setShowDone] = useState(false)
  // `startsOpen` counts only for the first draw; changing it later neither folds nor unfolds the
  // list.
  const [isExpanded, setExpanded] = useState(startsOpen)
  const done = entries.filter((entry) => entry.done)
  const undone = entries.filter((entry) => !entry.done)
  const visible = showDone ? done : undone
  const toggle = () => setExpanded(!isExpanded)
  const arrow = isExpanded ? <LessIcon /> : <OpenIcon />
  const line = (
    <>
      <ChecklistIcon />
      <span className={styles.words}>{title}</span>
      {trailing}
    </>
  )
  const show = (wanted: 'done' | 'undone') => {
    // `ChoiceChips` also reports a tap on the chip that is chosen already. With 'undone' picked
    // while `showDone` is false, false === false ends it here; without this line the tap would
    // flip to the other side.
    if ((wanted === 'done') === showDone) return
    setShowDone(!showDone)
    // Compact, the chips exist only while the list is unfolded, so it stays open; framed, the
    // other side starts folded.
    setExpanded(compact)
  }
  return (
    <section className={styles.list} data-framed={!compact || undefined} data-testid={testId}>
      <div className={styles.head}>
        <h2 className={styles.title}>
          {compact ? (
            <Tap
              className={styles.line}
              title={t.viewDetails}
              aria-expanded={isExpanded}
              testId={`${id}-expand`}
              onTap={toggle}
            >
              {line}
              {arrow}
            </Tap>
          ) : (
            <span className={styles.line}>{line}</span>
          )}
        </h2>
        {onDismiss && (
          <Tap className={styles.close} aria-label={close} title={close} testId={`${id}-hatao`} onTap={onDismiss}>
            <CloseIcon />
          </Tap>
        )}
      </div>
      {(!compact || isExpanded) && (
        <ChoiceChips
          look="v2"
          scroll
          items={[
            { value: 'undone', label: `${t.undone} (${undone.length})`, testId: `${id}-undone` },
            { value: 'done', label: `${t.done} (${done.length})`, testId: `${id}-done` },
          ]}
          value={showDone ? 'done' : 'undone'}
          onPick={show}
        />
      )}
      {!compact && (
        <Tap
          className={styles.details}
          aria-expanded={isExpanded}
          testId={`${id}-expand`}
          onTap={visible.length > 0 ? toggle : undefined}
        >
          {visible.length > 0 ? t.viewDetails : t.noTasks}
          {visible.length > 0 && arrow}
        </Tap>
      )}
      {isExpanded && (
        <ul className={styles.entries}>
          {visible.map(({ name, row }) => (
            <li key={name}>{row}</li>
          ))}
          {visible.length === 0 && <li className={styles.none}>{t.noTasks}</li>}
        </ul>
      )}
    </section>
  )
}
