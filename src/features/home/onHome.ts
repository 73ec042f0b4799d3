import { pageStack } from '#kit/stack/PageStack.ts'

/** A tap on the home itself. What it has opened may take a moment to be drawn: until then a second tap lands here. */
export const onHome = (action: () => unknown) => () => {
  if (pageStack.open.length === 0) void action()
}
