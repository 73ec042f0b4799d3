import type { Question } from './confirm.tsx'
import { pageStack } from './PageStack.ts'
import { ReasonView } from './ReasonView.tsx'

export interface ReasonQuestion extends Question {
  /** Of the field. */
  readonly label: string
  readonly hint?: string
  /** What stands in it already, as after a try that has failed. */
  readonly typed?: string | undefined
  /** Without a reason "yes" can't be tapped. */
  readonly required?: boolean
  /** Said to whoever taps "yes" without one. */
  readonly missing?: string
  /** "yes" can't be tapped with a reason that is shorter. */
  readonly minLength?: number
  readonly maxLength?: number
  /** Says how many letters of `maxLength` are used. */
  readonly counted?: boolean
  readonly fieldTestId?: string
  readonly missingTestId?: string
}

/** Asks for a reason in the user's own words, trimmed. undefined: no reason, no answer, don't go on. */
export const askReason = ({ as = 'dialog', ...question }: ReasonQuestion): Promise<string | undefined> =>
  pageStack.push<string>({
    as,
    shape: { label: question.title },
    content: (close) => <ReasonView as={as} {...question} onAnswer={close} />,
  })
