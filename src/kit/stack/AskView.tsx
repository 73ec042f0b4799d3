/*
 * Asks a yes-or-no question, laid out as a sheet or as a dialog from the same heading, words and
 * answers. Either button first gives its haptic and then hands true or false to `onAnswer`;
 * closing the view is left to the caller.
 */
import { type ReactNode, useEffect } from 'react'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Button, V2Button } from '../controls/Button.tsx'
import { SheetHead } from '../layout/SheetHead.tsx'
import styles from './AskView.module.css'
import type { Question } from './confirm.tsx'
import { DialogFrame } from './DialogFrame.tsx'

interface Props extends Question {
  /**
   * While false, the yes button is still drawn but gets no `onTap`; no can be answered all the
   * same.
   */
  canSayYes?: boolean
  onAnswer: (yes: boolean) => void
  children?: ReactNode
}

/** A question with two answers, felt when it comes and when it is answered. */
export function AskView({ as, title, text, icon, canSayYes = true, onAnswer, children, ...props }: Props) {
  const { cancel } = useTexts(commonTexts)
  // The common word for cancel stands in only when `no` is undefined.
  const { yes, no = cancel, danger, dangerNo, yesTestId, noTestId } = props
  const { haptics } = useApp().platform
  useEffect(() => haptics.medium(), [haptics])
  const answerNo = () => {
    haptics.light()
    onAnswer(false)
  }
  // As strong as the haptic on opening, where no gets a light one.
  const answerYes = () => {
    haptics.medium()
    onAnswer(true)
  }
  const heading = (
    <>
      {icon}
      {title}
    </>
  )
  const words = (
    <>
      {text && <div className={styles.text}>{text}</div>}
      {children}
    </>
  )
  // Any other `as`, a missing one too, gives the dialog. The sheet puts yes on top, the dialog
  // puts no first.
  if (as === 'sheet') {
    return (
      <div className={styles.sheet}>
        <SheetHead title={heading} />
        {words}
        <V2Button
          label={yes}
          danger={danger}
          minHeight={54}
          testId={yesTestId}
          onTap={canSayYes ? answerYes : undefined}
        />
        <V2Button label={no} outlined danger={dangerNo} minHeight={54} testId={noTestId} onTap={answerNo} />
      </div>
    )
  }
  return (
    <DialogFrame title={heading}>
      {words}
      <div className={styles.answers}>
        <Button kind="text" label={no} danger={dangerNo} testId={noTestId} onTap={answerNo} />
        <Button label={yes} danger={danger} testId={yesTestId} onTap={canSayYes ? answerYes : undefined} />
      </div>
    </DialogFrame>
  )
}
