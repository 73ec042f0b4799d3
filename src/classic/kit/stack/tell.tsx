import type { ReactNode } from 'react'
import { Button } from '#kit/controls/Button.tsx'
import styles from '#kit/stack/AskView.module.css'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'

interface Telling {
  readonly icon?: ReactNode
  readonly button?: string
  /** A stray tap doesn't close it. */
  readonly mustBeRead?: boolean
  readonly testId?: string
}

/** What a dialog says, where it is more than a sentence. */
export const Told = ({ testId, children }: { testId?: string | undefined; children: ReactNode }) => (
  <div className={styles.told} data-testid={testId}>
    {children}
  </div>
)

/** Says something that needs no answer. */
export const tell = (title: string, text: ReactNode, { icon, button = 'OK', mustBeRead, testId }: Telling = {}) =>
  pageStack.push<void>({
    as: 'dialog',
    shape: { label: title, dismissable: mustBeRead ? 'back' : true },
    content: (close) => (
      <DialogFrame
        look="older"
        title={
          <>
            {icon}
            {title}
          </>
        }
      >
        <Told testId={testId}>{text}</Told>
        <Button look="older" label={button} testId="told" onTap={() => close()} />
      </DialogFrame>
    ),
  })
