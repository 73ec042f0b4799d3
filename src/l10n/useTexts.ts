import { use, useContext } from 'react'
import type { LanguageTexts } from './LanguageTexts.ts'
import { loadLanguage } from './loadLanguage.ts'
import type { TextArea } from './texts.ts'
import { given, TextsContext } from './useApp.ts'

/** An area's texts in the current language: `const t = useTexts(cashTexts)`, then `t.countCash`, `t.sheets(3)`. */
export function useTexts<T>(area: TextArea<T>): T {
  const texts = given(useContext(TextsContext))
  if (!texts.isWhole && !texts.areas.has(area.name)) use(restOf(texts))
  return texts.of(area)
}

/** A page behind the sign-in waits for all texts, so that the classes below it can read theirs at any time. */
export function useAllTexts() {
  const texts = given(useContext(TextsContext))
  if (!texts.isWhole) use(restOf(texts))
}

const coming = new WeakMap<LanguageTexts, Promise<unknown>>()

/** One promise for all views that wait; a failed one makes room for the next try. */
function restOf(texts: LanguageTexts): Promise<unknown> {
  const rest = coming.get(texts) ?? loadLanguage(texts.language).finally(() => coming.delete(texts))
  coming.set(texts, rest)
  return rest
}
