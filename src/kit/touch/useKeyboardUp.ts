import { useSyncExternalStore } from 'react'

/** No browser bar is that high. */
const LOWEST_KEYBOARD = 150
let tallest = { width: 0, height: 0 }
/** What isn't seen of the tallest. */
let covered = 0

function measure() {
  const { width, height, scale } = visualViewport ?? { width: innerWidth, height: innerHeight, scale: 1 }
  const now = { width: Math.round(width * scale), height: height * scale }
  // Turned on its side, the phone starts anew.
  if (now.width !== tallest.width || now.height > tallest.height) tallest = now
  covered = tallest.height - now.height
}

/** How much of the screen the phone's keyboard covers, in CSS pixels. Follow it first: that measures it. */
export function keyboardHeight(): number {
  // Views ask whenever they are drawn: to measure then would lay out the whole page each time.
  const isTyping = document.activeElement?.matches('input, textarea, [contenteditable]') ?? false
  return isTyping && covered > LOWEST_KEYBOARD ? covered : 0
}

/** Tells of another size of what the keyboard leaves, until the answer is called. */
export function followKeyboard(changed: () => void): () => void {
  const place = visualViewport ?? window
  const resized = () => {
    measure()
    changed()
  }
  measure()
  place.addEventListener('resize', resized)
  return () => place.removeEventListener('resize', resized)
}

/** Whether the phone's keyboard covers the lower part of the screen. */
export const useKeyboardUp = (): boolean => useSyncExternalStore(followKeyboard, () => keyboardHeight() > 0)
