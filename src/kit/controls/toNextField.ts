import type { FocusEvent, KeyboardEvent } from 'react'

type Typed = HTMLInputElement | HTMLTextAreaElement

const FIELDS = 'input:enabled:not([readonly], [type="checkbox"], [type="radio"], [type="file"]), textarea:enabled'

/** The next one on the same page into which somebody can type. */
function nextField(field: Typed): Typed | undefined {
  const all = [...(field.closest('dialog') ?? document).querySelectorAll<Typed>(FIELDS)]
  return all.slice(all.indexOf(field) + 1).find((one) => one.checkVisibility())
}

/** The keyboard's own key leads to the next field, and after the last one the keyboard goes. */
export function toNextField(event: KeyboardEvent<Typed>): void {
  const { key, currentTarget, nativeEvent } = event
  if (key !== 'Enter' || nativeEvent.isComposing) return
  event.preventDefault()
  const next = nextField(currentTarget)
  if (next) next.focus()
  else currentTarget.blur()
}

/** The key says "next" as long as there is one. */
export function nameNextKey({ target }: FocusEvent<Typed>): void {
  target.enterKeyHint = nextField(target) ? 'next' : 'done'
}
