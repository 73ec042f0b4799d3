import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { type ButtonProps, CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import styles from '#kit/forms/SureForm.module.css'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { snack } from '#kit/stack/snack.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'

interface AskedReason {
  readonly label: string
  readonly hint?: string
  readonly lines?: number
  /** Stands in the field already. */
  readonly start?: string
  readonly maxLength?: number
  /** "yes" takes none as well. */
  readonly isOptional?: boolean
  /** Said to whoever taps "yes" without one. Unless given, "yes" can't be tapped then. */
  readonly missing?: string
  /** Stands below the field until there is one. */
  readonly needed?: string
}

export interface SureQuestion extends Pick<ButtonProps, 'danger' | 'accent'> {
  readonly title: string
  readonly icon?: ReactNode
  readonly text?: string
  /** What it is about, below the text. */
  readonly about?: ReactNode
  readonly yes: string
  /** "Cancel" unless given. */
  readonly no?: string
  /** "no" is the button that stands out: "yes" would lose something. */
  readonly isNoBetter?: boolean
  readonly reason?: AskedReason
  readonly as?: 'dialog' | 'sheet'
  /** What "yes" does, by way of the `SureSave`. */
  readonly save: (saving: SureSave, reason: string, app: App) => Promise<string | undefined>
  /** A save that has begun already, when only its end is open. */
  readonly saving?: SureSave
  /** What is said when the server has refused it and nobody knows why. */
  readonly failed?: string
  /** For questions with words of their own for single refusals. */
  readonly refused?: (refusal: ApiResponse) => string | undefined
  /** Stands before it, also when nothing could be sent: "Failed: ". */
  readonly lead?: string
  /** Of "yes"; "…-no", "…-reason" and "…-error" are the others. */
  readonly testId: string
}

/**
 * A question of an older screen whose "yes" is a write. It stays until the server has that: what is on its way isn't
 * known yet, and after a refusal one tap tries again. undefined: it wasn't done, as far as anybody knows.
 */
export const askSure = (question: SureQuestion): Promise<true | undefined> =>
  pageStack.push<true>({
    as: question.as ?? 'dialog',
    shape: { label: question.title, look: 'older', ...(question.as !== 'sheet' && { dismissable: 'back' }) },
    content: (close) => <SureQuestionView {...question} close={close} />,
  })

const SureQuestionView = observer(function SureQuestionView({
  title,
  icon,
  text,
  about,
  yes,
  no,
  isNoBetter,
  reason,
  as,
  save,
  danger,
  accent,
  testId,
  close,
  ...props
}: SureQuestion & { close: (isDone?: true) => void }) {
  const app = useApp()
  const { cancel } = useTexts(commonTexts)
  const [saving] = useState(() => props.saving ?? new SureSave(app))
  const [typed, type] = useState(reason?.start ?? '')
  const work = useWork(() => ({ typed }))
  const isMissing = reason !== undefined && !reason.isOptional && !typed.trim()
  const answer = async () => {
    if (isMissing) return snack(reason.missing ?? '', { tone: 'warning', look: 'older', ms: 4000 })
    if ((await save(saving, typed.trim(), app)) !== 'saved') return
    app.platform.haptics.medium()
    close(true)
  }
  const isFree = saving.state !== 'saving' && saving.state !== 'saved'
  const heading = (
    <>
      {icon}
      {title}
    </>
  )
  const content = (
    <>
      {text && <p>{text}</p>}
      {about}
      {reason && (
        <SureFields of={saving} work={work}>
          <CustomTextField
            label={reason.label}
            hint={reason.hint}
            lines={reason.lines ?? 3}
            {...(reason.maxLength && {
              maxLength: reason.maxLength,
              message: `${typed.length}/${reason.maxLength}`,
            })}
            error={isMissing ? reason.needed : undefined}
            autoFocus
            value={typed}
            testId={`${testId}-reason`}
            onChange={type}
          />
        </SureFields>
      )}
      <SureButton
        of={saving}
        kind={isNoBetter ? 'outlined' : undefined}
        label={yes}
        danger={danger}
        accent={accent}
        lead={props.lead}
        failed={props.failed}
        refused={(refusal) => (refusal.mayHaveArrived ? props.refused?.(refusal) : undefined)}
        testId={testId}
        errorTestId={`${testId}-error`}
        onSave={isMissing && !reason.missing ? undefined : answer}
      />
      <CustomButton
        kind={isNoBetter ? undefined : 'outlined'}
        label={no ?? cancel}
        testId={`${testId}-no`}
        onTap={isFree ? () => close() : undefined}
      />
    </>
  )
  return as === 'sheet' ? (
    <div className={styles.question}>
      <SheetHead title={<span className={styles.heading}>{heading}</span>} />
      {content}
    </div>
  ) : (
    <DialogFrame title={heading}>{content}</DialogFrame>
  )
})
