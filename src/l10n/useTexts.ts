import { useContext } from 'react'
import type { TextArea } from './texts.ts'
import { given, TextsContext } from './useApp.ts'

/** An area's texts in the current language: `const t = useTexts(cashTexts)`, then `t.countCash`, `t.sheets(3)`. */
export const useTexts = <T>(area: TextArea<T>): T => given(useContext(TextsContext)).of(area)
