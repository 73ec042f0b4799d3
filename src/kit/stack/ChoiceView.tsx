/*
 * Lists options and hands the value of the tapped one to `onPick`. The selected one is found with
 * `===`, so an object has to be the very same one, not an equal copy. Labels serve as React keys
 * and must differ within one list. Without a selection, no option is announced as pressed or not
 * pressed.
 */
import { useEffect } from 'react'
import { useApp } from '#l10n/useApp.ts'
import Check from '~icons/ic/baseline-check'
import { Tap } from '../controls/Tap.tsx'
import { SheetHead } from '../layout/SheetHead.tsx'
import ask from './AskView.module.css'
import styles from './ChoiceView.module.css'
import type { Choices } from './choose.tsx'

/** The options under each other, each as wide as the dialog. */
export function ChoiceView<T>({
  as,
  title,
  text,
  options,
  selected,
  onPick,
}: Choices<T> & { onPick: (value: T) => void }) {
  const { haptics } = useApp().platform
  // Only for the list's appearing; the haptic of a pick comes from each `Tap`.
  useEffect(() => haptics.light(), [haptics])
  return (
    <div className={ask[as ?? 'dialog']}>
      {as === 'sheet' ? <SheetHead title={title} /> : <h2 className={ask.title}>{title}</h2>}
      {text && <p className={styles.text}>{text}</p>}
      <ul>
        {options.map(({ value, label, sub, icon, testId }) => (
          <li key={label}>
            <Tap
              className={styles.option}
              haptic="light"
              testId={testId}
              aria-pressed={selected === undefined ? undefined : value === selected}
              onTap={() => onPick(value)}
            >
              {icon}
              <span>
                {label}
                {sub && <small>{sub}</small>}
              </span>
              {value === selected && <Check width={22} height={22} />}
            </Tap>
          </li>
        ))}
      </ul>
    </div>
  )
}
