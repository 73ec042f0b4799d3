import type { FunctionComponent } from 'react'
import { type Door, Loaded, type ScreenProps } from './Door.ts'
import type { SheetShape } from './SheetShape.ts'

interface DoorOptions extends SheetShape {
  readonly name?: string
  readonly as?: 'page' | 'sheet'
}

/**
 * A door to a screen. The file's default export gets the input and `close` as its props:
 *
 *     defineScreen<{ shopId: string }, 'changed'>(() => import(`./CashRequestsScreen.tsx`))
 *
 * With backticks: the linter then knows that the file loads later, and two screens that open each other are no cycle.
 */
export function defineScreen<Input extends object = object, Result = void>(
  fetch: () => Promise<{ default: FunctionComponent<ScreenProps<NoInfer<Input>, NoInfer<Result>>> }>,
  { name, as = 'page', ...shape }: DoorOptions = {},
): Door<Input, Result> {
  return { name: name ?? fileName(fetch), as, shape, screen: new Loaded(fetch) }
}

/** The built app keeps the file's name before the hash: import("./CashRequestsScreen-B3x_a9Zq.js"). */
const fileName = (fetch: () => unknown) => /([A-Z]\w+?)(?:-[\w-]{8})?\.[jt]sx?\b/.exec(`${fetch}`)?.[1] ?? 'screen'
