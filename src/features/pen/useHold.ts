/*
 * Tells a tap from a press of 500 ms: pointer down starts a timer, and up, leave or cancel stops
 * it.
 */
import { useRef } from 'react'

const HOLD_MS = 500

/** For a `Tap` that does one thing when tapped and another when held. */
export function useHold(onTap: (() => void) | undefined, onHold: () => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const wasHeld = useRef(false)
  const end = () => clearTimeout(timer.current)
  return {
    onPointerDown: () => {
      wasHeld.current = false
      end()
      // Without onTap a hold does nothing either.
      if (!onTap) return
      timer.current = setTimeout(() => {
        wasHeld.current = true
        onHold()
      }, HOLD_MS)
    },
    onPointerUp: end,
    onPointerLeave: end,
    onPointerCancel: end,
    onTap:
      onTap &&
      (() => {
        end()
        // After 600 ms onHold has already run, so the tap that ends the press is swallowed.
        if (!wasHeld.current) onTap()
        wasHeld.current = false
      }),
  }
}
