/*
 * Puts a dialog with one button on the page stack. The button closes it without a value, so
 * whoever awaits the result learns only that it is gone, not how it was closed.
 */
import type { ReactNode } from 'react'
import { Button } from '#kit/controls/Button.tsx'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import styles from './result.module.css'

/**
 * All of it may be left out: the button then says OK and the dialog can be dismissed freely.
 */
interface Telling {
  readonly icon?: ReactNode
  readonly button?: string
  /** A stray tap doesn't close it. */
  readonly mustBeRead?: boolean
  readonly testId?: string
}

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
        <div className={styles.told} data-testid={testId}>
          {text}
        </div>
        <Button look="older" label={button} testId="told" onTap={() => close()} />
      </DialogFrame>
    ),
  })
