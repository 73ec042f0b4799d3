import type { Door } from './Door.ts'
import { LoadedView } from './LoadedView.tsx'
import { pageStack } from './PageStack.ts'

type InputOf<Input> = object extends Input ? [input?: Input] : [input: Input]

/** Opens a screen over the current one. undefined: it was closed without an answer. */
export function open<Input extends object, Result>(
  door: Door<Input, Result>,
  ...[input]: InputOf<Input>
): Promise<Result | undefined> {
  const given = (input ?? {}) as Input
  // Beside the layer in which it will stand, not after it. Its view tells when it can't be had.
  door.screen.load().catch(() => {})
  return pageStack.push<Result>({
    as: door.as,
    shape: door.shape,
    door,
    input: given,
    content: (close) => <LoadedView view={door.screen} props={{ ...given, close }} onLeave={() => close()} />,
  })
}
