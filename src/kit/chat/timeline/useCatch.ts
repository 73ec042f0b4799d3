import { type MouseEvent, type PointerEvent, useRef } from 'react'
import type { TimelineState } from './TimelineState.ts'

/** Handlers for the list: whoever stops its flight and reads with his finger on it holds no message. */
export function useCatch(state: TimelineState) {
  const isCatch = useRef(false)
  return {
    onPointerDownCapture: (event: PointerEvent) => {
      isCatch.current = event.pointerType !== 'mouse' && state.isFlying()
      // A tap still comes through: it is the browser that knows whether the list was really moving.
      if (isCatch.current) event.stopPropagation()
    },
    onContextMenuCapture: (event: MouseEvent) => {
      if (!isCatch.current) return
      event.preventDefault()
      event.stopPropagation()
    },
  }
}
