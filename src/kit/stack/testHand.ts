import { pageStack } from './PageStack.ts'
import { snacks } from './snack.ts'

/** Who stands before the screen in a test of Node: answers whatever opens, and reads the notice below. */
export const testHand = {
  /** `answer` gets the heading of a question, or the name of a screen; its answer closes that. */
  answer: (answer: (asked: string) => unknown): void => {
    const top = pageStack.open.at(-1)
    if (top) pageStack.close(top, answer(top.layer.shape?.label ?? top.layer.door?.name ?? ''))
  },
  /** The notice, which is gone then. */
  read: (): string => {
    const text = snacks.shown?.text ?? ''
    snacks.hide()
    return text
  },
}
