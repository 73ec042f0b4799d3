import { use, useContext, useEffect, useState } from 'react'
import type { LanguageTexts } from './LanguageTexts.ts'
import { loadLanguage, loadWork } from './loadLanguage.ts'
import type { TextArea } from './texts.ts'
import { given, TextsContext } from './useApp.ts'

/** An area's texts in the current language: `const t = useTexts(cashTexts)`, then `t.countCash`, `t.sheets(3)`. */
export function useTexts<T>(area: TextArea<T>): T {
  const texts = given(useContext(TextsContext))
  if (!texts.isWhole && !texts.areas.has(area.name)) use(restOf(texts))
  return texts.of(area)
}

/** The home waits for what it and the chats say, so that the classes below it can read their texts at any time. */
export function useWorkTexts() {
  const texts = given(useContext(TextsContext))
  if (!texts.hasWork) use(once(workComing, texts, loadWork))
}

/** Every other page behind the sign-in waits for all texts. */
export function useAllTexts() {
  const texts = given(useContext(TextsContext))
  if (!texts.isWhole) use(restOf(texts))
}

/** For a piece that stays away until it can speak, without holding up the screen around it. */
export function useAreTextsWhole(): boolean {
  const texts = given(useContext(TextsContext))
  const [, redraw] = useState(0)
  useEffect(() => {
    if (!texts.isWhole)
      restOf(texts).then(
        () => redraw((count) => count + 1),
        () => {},
      )
  }, [texts])
  return texts.isWhole
}

type Coming = WeakMap<LanguageTexts, Promise<unknown>>
const workComing: Coming = new WeakMap()
const restComing: Coming = new WeakMap()

const restOf = (texts: LanguageTexts) => once(restComing, texts, loadLanguage)

/** One promise for all views that wait; a failed one makes room for the next try. */
function once(coming: Coming, texts: LanguageTexts, load: typeof loadLanguage): Promise<unknown> {
  const underway = coming.get(texts) ?? load(texts.language).finally(() => coming.delete(texts))
  coming.set(texts, underway)
  return underway
}
