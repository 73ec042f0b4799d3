import { Work } from '#core/drafts/Work.ts'

type Field = HTMLInputElement | HTMLTextAreaElement

const TYPED = ':is(input, textarea):not([inputmode=search], [type=checkbox], [type=radio])'

/**
 * What is typed into a layer whose forms tell nothing of their work: small sheets, most of them. A field that has gone,
 * or has its old text again, was sent or given up.
 */
export function typedLetters() {
  const before = new Map<Field, string>()
  const work = new Work(() =>
    Object.fromEntries(
      [...before].flatMap(([field, text], at) =>
        field.isConnected && field.value !== text ? [[at, field.value]] : [],
      ),
    ),
  )
  /** To be called before anything is typed. */
  const focused = (field: EventTarget) => {
    if ((field as Element).matches(TYPED) && !before.has(field as Field))
      before.set(field as Field, (field as Field).value)
  }
  return { work, focused }
}
