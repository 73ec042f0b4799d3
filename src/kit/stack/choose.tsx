import type { ReactNode } from 'react'
import { ChoiceView } from './ChoiceView.tsx'
import { pageStack } from './PageStack.ts'

export interface Choice<T> {
  readonly value: T
  readonly label: string
  readonly sub?: string
  readonly icon?: ReactNode
  readonly testId?: string
}

export interface Choices<T> {
  readonly title: string
  /** A line below it. */
  readonly text?: string | undefined
  readonly options: readonly Choice<T>[]
  /** Gets a tick. */
  readonly selected?: T
  readonly as?: 'dialog' | 'sheet'
}

/** One of a few things: `choose({ title: t.pictureFrom, options: [{ value: 'camera', label: t.camera, icon }] })`. */
export const choose = <T,>({ as = 'dialog', ...choices }: Choices<T>): Promise<T | undefined> =>
  pageStack.push<T>({
    as,
    shape: { label: choices.title },
    content: (close) => <ChoiceView as={as} {...choices} onPick={close} />,
  })

export { choose as showChoiceDialog }
