/*
 * Draws the ways to answer one question: its options, a last choice for typing the answer, and a
 * text field once that choice is made. Taps and keystrokes go straight into JawabState and come
 * back from it as choice and customText, so no copy is kept here. While he types, the options give
 * way to the field. Saving is left to the caller's onSave.
 */
import { observer } from 'mobx-react-lite'
import type { Sawaal } from '#data/desk/day-queries/SawaalDinPoora.ts'
import { V2Field } from '#kit/controls/Field.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckCircleIcon, CheckIcon, EmptyCircleIcon } from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './JawabChoices.module.css'
import { type JawabState, TYPED } from './JawabState.ts'
import { optionsOf } from './questionLook.ts'

/** Options that stand side by side are no longer than this. */
const SHORT = 6

interface Props {
  jawab: JawabState
  question: Sawaal
  isTyping: boolean
  onSave: () => Promise<void>
}

export const JawabChoices = observer(function JawabChoices({ jawab, question, isTyping, onSave }: Props) {
  const { configText } = useApp().get(Bhasha)
  // canSave also guards the enter key of the field: blank text, a closed day or a running save
  // makes submitting do nothing.
  const { choice, day, canSave } = jawab
  const options = optionsOf(question)
  // One long text stacks them all: lengths 3 and 2 stand side by side, 3 and 7 don't. A single
  // option is stacked too.
  const areShort = options.length > 1 && options.every(({ text }) => text.length <= SHORT)
  const hint = configText('dq.custom_hint')
  return (
    <div className={styles.choices}>
      {!isTyping && (
        <>
          {options.length > 0 && (
            <div className={areShort ? styles.beside : shared.stack8}>
              {options.map((option) => (
                <Option key={option.choice} {...option} jawab={jawab} isShort={areShort} />
              ))}
            </div>
          )}
          <Option choice={TYPED} text={configText('dq.custom')} jawab={jawab} />
        </>
      )}
      {choice === TYPED && (
        <V2Field
          label={hint}
          isLabelHidden
          value={jawab.customText}
          onChange={jawab.write}
          lines={2}
          maxLength={400}
          enterKey="done"
          autoFocus
          disabled={!day.canAnswer}
          testId="sawaal-likho"
          onSubmit={() => void (canSave && onSave())}
        />
      )}
      {!day.canAnswer && <p className={styles.locked}>{configText('dq.err.closed')}</p>}
    </div>
  )
})

interface OptionProps {
  choice: number
  text: string
  jawab: JawabState
  isShort?: boolean
}

/**
 * A short option has a mark only when chosen, a stacked one always has a circle, filled in or
 * empty. The tap is taken away during a save because save() has already copied the choice: a later
 * tap would change the screen, but not what is sent.
 */
const Option = observer(function Option({ choice, text, jawab, isShort }: OptionProps) {
  const isChosen = jawab.choice === choice
  const Mark = isShort ? CheckIcon : isChosen ? CheckCircleIcon : EmptyCircleIcon
  return (
    <Tap
      className={styles.option}
      aria-pressed={isChosen}
      testId={`sawaal-jawab-${choice}`}
      onTap={jawab.day.canAnswer && !jawab.saving.busy ? () => jawab.choose(choice) : undefined}
    >
      {(!isShort || isChosen) && <Mark width={22} />}
      <span>{text}</span>
    </Tap>
  )
})
