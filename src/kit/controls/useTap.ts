import { useRef } from 'react'

/** Turns an action into a tap: while its promise runs, a second tap does nothing. */
export function useTap(action: (() => unknown) | undefined) {
  const isRunning = useRef(false)
  if (!action) return undefined
  return async () => {
    if (isRunning.current) return
    isRunning.current = true
    try {
      await action()
    } finally {
      isRunning.current = false
    }
  }
}
