import type { FunctionComponent } from 'react'
import type { Door, ScreenProps } from '#kit/stack/Door.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { SheetShape } from '#kit/stack/SheetShape.ts'

/** A door to a sheet in the look of this interface. */
export const defineSheet = <Input extends object = object, Result = void>(
  fetch: () => Promise<{ default: FunctionComponent<ScreenProps<NoInfer<Input>, NoInfer<Result>>> }>,
  shape?: SheetShape,
): Door<Input, Result> => defineScreen<Input, Result>(fetch, { as: 'sheet', look: 'older', ...shape })
