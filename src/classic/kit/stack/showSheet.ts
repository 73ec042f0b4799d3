import type { ReactNode } from 'react'
import type { SheetShape } from '#kit/stack/SheetShape.ts'
import { showSheet as showAnySheet } from '#kit/stack/showSheet.ts'

/** A sheet from the lower edge, in the look of this interface. */
export const showSheet = <Result = void>(
  content: (close: (result?: Result) => void) => ReactNode,
  shape?: SheetShape,
): Promise<Result | undefined> => showAnySheet(content, { look: 'older', ...shape })
