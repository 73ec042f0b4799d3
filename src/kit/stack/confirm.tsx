import type { ReactNode } from 'react'
import { AskView } from './AskView.tsx'
import { pageStack } from './PageStack.ts'

export interface Question {
  readonly title: string
  readonly text?: ReactNode
  readonly yes: string
  /** "Cancel" unless given. */
  readonly no?: string
  /** The answer "yes" can't be taken back. */
  readonly danger?: boolean
  /** The same of "no". */
  readonly dangerNo?: boolean
  readonly icon?: ReactNode
  /** Neither a tap outside nor the back gesture closes it. */
  readonly mustAnswer?: boolean
  /** The newer screens ask in a sheet. */
  readonly as?: 'dialog' | 'sheet'
  readonly yesTestId?: string
  readonly noTestId?: string
}

/** true or false, or undefined when it was closed without an answer. */
export const confirm = ({ as = 'dialog', mustAnswer, ...question }: Question): Promise<boolean | undefined> =>
  pageStack.push<boolean>({
    as,
    shape: { label: question.title, dismissable: !mustAnswer },
    content: (close) => <AskView as={as} {...question} onAnswer={close} />,
  })

export { confirm as showConfirmDialog }
