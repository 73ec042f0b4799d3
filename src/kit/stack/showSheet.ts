import type { ReactNode } from 'react'
import { pageStack } from './PageStack.ts'
import type { SheetShape } from './SheetShape.ts'

/** A sheet from the lower edge: `await showSheet<string>((close) => <SettingList onPick={close} />)`. */
export function showSheet<Result = void>(
  content: (close: (result?: Result) => void) => ReactNode,
  shape: SheetShape = {},
): Promise<Result | undefined> {
  return pageStack.push<Result>({ as: 'sheet', content, shape })
}

export { showSheet as showV2Sheet }
