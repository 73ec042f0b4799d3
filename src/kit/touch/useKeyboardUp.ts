import { useSyncExternalStore } from 'react'

/** No browser bar is that high. */
const LOWEST_KEYBOARD = 150
let tallest = { width: 0, height: 0 }

/** How much of the screen the phone's keyboard covers, in CSS pixels. */
export function keyboardHeight(): number {
  const { width, height, scale } = visualViewport ?? { width: innerWidth, height: innerHeight, scale: 1 }
  const now = { width: Math.round(width * scale), height: height * scale }
  // Turned on its side, the phone starts anew.
  if (now.width !== tallest.width || now.height > tallest.height) tallest = now
  const isTyping = document.activeElement?.matches('input, textarea, [contenteditable]') ?? false
  const covered = tallest.height - now.height
  return isTyping && covered > LOWEST_KEYBOARD ? covered : 0
}

/** Tells of another size of what the keyboard leaves, until the answer is called. */
export function followKeyboard(changed: () => void): () => void {
  const place = visualViewport ?? window
  place.addEventListener('resize', changed)
  return () => place.removeEventListener('resize', changed)
}

/** Whether the phone's keyboard covers the lower part of the screen. */
export const useKeyboardUp = (): boolean => useSyncExternalStore(followKeyboard, () => keyboardHeight() > 0)
