import type { FunctionComponent, SVGProps } from 'react'
import { pageStack } from '#kit/stack/PageStack.ts'
import { V2MessageMenu } from './V2MessageMenu.tsx'

export interface MenuEntry {
  readonly id: string
  readonly Icon: FunctionComponent<SVGProps<SVGSVGElement>>
  readonly label: string
  readonly testId: string
}

export interface MessageMenu {
  /** Beside which it stands; without it the menu stands in the middle. */
  readonly bubble?: Element | undefined
  /** For own messages, which stand at the right. */
  readonly alignRight?: boolean
  readonly entries: readonly MenuEntry[]
}

/** What can be done with a message, beside it. Answers the entry's id. */
export const openMessageMenu = (label: string, menu: MessageMenu): Promise<string | undefined> =>
  pageStack.push<string>({
    as: 'dialog',
    shape: { label, hasOwnDimming: true },
    content: (close) => <V2MessageMenu {...menu} onPick={close} />,
  })
