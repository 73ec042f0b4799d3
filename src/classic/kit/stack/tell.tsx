/*
 * Opens a dialog with a title, some content and a single button, and gives the promise of the page
 * stack. The button calls the `close` that the stack hands to the content, with no result.
 */
import type { ReactNode } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { CustomButton } from '#kit/controls/Button.tsx'
import styles from '#kit/stack/AskView.module.css'
import { pageStack } from '#kit/stack/PageStack.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'

interface Telling {
  readonly icon?: ReactNode
  /**
   * The label of the button. Only undefined falls back to the reader's word for OK; an empty
   * string would be kept.
   */
  readonly button?: string
  /** A stray tap doesn't close it. */
  readonly mustBeRead?: boolean
  /**
   * Goes to the content, not to the dialog or its button, which has the fixed id "told".
   */
  readonly testId?: string
}

/** What a dialog says, where it is more than a sentence. */
export const Told = ({ testId, children }: { testId?: string | undefined; children: ReactNode }) => (
  <div className={styles.told} data-testid={testId}>
    {children}
  </div>
)

/** Says something that needs no answer. */
export const tell = (title: string, text: ReactNode, { icon, button, mustBeRead, testId }: Telling = {}) =>
  pageStack.push<void>({
    as: 'dialog',
    shape: { label: title, dismissable: mustBeRead ? 'back' : true },
    content: (close) => (
      <DialogFrame
        title={
          <>
            {icon}
            {title}
          </>
        }
      >
        <Told testId={testId}>{text}</Told>
        <Close label={button} onTap={() => close()} />
      </DialogFrame>
    ),
  })

/**
 * A component of its own because `useTexts` is a hook: `tell` is called from ordinary code, where
 * hooks can't run, while this is rendered by React.
 */
function Close({ label, onTap }: { label: string | undefined; onTap: () => void }) {
  const { ok } = useTexts(olderTexts)
  return <CustomButton label={label ?? ok} testId="told" onTap={onTap} />
}
