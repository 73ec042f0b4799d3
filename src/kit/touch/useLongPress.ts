import { type MouseEvent, useRef } from 'react'
import { useApp } from '#l10n/useApp.ts'

const LONG_PRESS_MS = 500

/** Handlers for an element that does something else when it is held. The tap that ends the hold doesn't count. */
export function useLongPress(action: (() => void) | undefined) {
  const { clock, haptics } = useApp().platform
  const wasHeld = useRef(false)
  const cancel = useRef(() => {})
  if (!action) return {}
  const stop = () => cancel.current()
  return {
    onPointerDown: () => {
      wasHeld.current = false
      stop()
      cancel.current = clock.after(LONG_PRESS_MS, () => {
        wasHeld.current = true
        haptics.medium()
        action()
      })
    },
    onPointerUp: stop,
    onPointerLeave: stop,
    onPointerCancel: stop,
    // A phone's own menu would take the finger away.
    onContextMenu: (event: MouseEvent) => event.preventDefault(),
    onClickCapture: (event: MouseEvent) => {
      if (wasHeld.current) event.stopPropagation()
      wasHeld.current = false
    },
  }
}
