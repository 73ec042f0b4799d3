import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react'
import { useApp } from '#l10n/useApp.ts'

const LONG_PRESS_MS = 500
/** In pixels. A held finger trembles; what goes farther is a scroll or a pull. */
export const TREMBLE = 8

/**
 * Handlers for an element that does something else when it is held, or clicked with the right button. A long press is
 * timed here, because not every phone reports one.
 */
export function useLongPress(action: (() => void) | undefined) {
  const { clock, haptics } = useApp().platform
  const from = useRef({ x: 0, y: 0 })
  const cancel = useRef(() => {})
  const isOn = action !== undefined
  useEffect(() => {
    if (isOn) return () => cancel.current()
  }, [isOn])
  if (!action) return {}

  const stop = () => cancel.current()
  const act = () => {
    stop()
    endPress()
    haptics.medium()
    action()
  }
  return {
    'data-holdable': true,
    onPointerDown: (event: PointerEvent) => {
      stop()
      if (!isMeant(event)) return
      // A mouse that is held selects text, but for that of a button.
      const canHold = event.pointerType !== 'mouse' || event.currentTarget instanceof HTMLButtonElement
      if (!canHold || !event.isPrimary || event.button !== 0) return
      from.current = { x: event.clientX, y: event.clientY }
      cancel.current = clock.after(LONG_PRESS_MS, act)
    },
    onPointerMove: ({ clientX, clientY }: PointerEvent) => {
      if (Math.hypot(clientX - from.current.x, clientY - from.current.y) >= TREMBLE) stop()
    },
    onPointerUp: stop,
    onPointerLeave: stop,
    onPointerCancel: stop,
    onContextMenu: (event: MouseEvent) => {
      if (!isMeant(event)) return
      event.preventDefault()
      act()
    },
  }
}

/** Not a field within it, nor something that does another thing when it is held. */
const isMeant = ({ target, currentTarget }: MouseEvent) =>
  (target as Element).closest('[data-holdable], input, textarea') === currentTarget

/** What the browser still makes of this press would reach what has opened under the finger: a tap, or a second menu. */
function endPress(): void {
  const over = new AbortController()
  const listener = { capture: true, signal: over.signal }
  const swallow = (event: Event) => {
    event.preventDefault()
    event.stopPropagation()
  }
  addEventListener('contextmenu', swallow, listener)
  // Keys and screen readers click without a press.
  addEventListener('click', (event) => event.detail > 0 && swallow(event), listener)
  addEventListener('pointerdown', () => over.abort(), listener)
}
