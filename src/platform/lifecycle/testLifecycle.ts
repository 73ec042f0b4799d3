/*
 * A lifecycle that a test moves by hand: `become` and `leave` call the listeners synchronously,
 * before they return.
 */
import type { Lifecycle } from './Lifecycle.ts'

export function testLifecycle(): Lifecycle & {
  state: 'front' | 'hidden'
  become(state: 'front' | 'hidden'): void
  leave(): void
} {
  const changes = new Set<(state: 'front' | 'hidden') => void>()
  const leavings = new Set<() => void>()
  const lifecycle = {
    state: 'front' as 'front' | 'hidden',
    onChange: (listener: (state: 'front' | 'hidden') => void) => {
      changes.add(listener)
      return () => void changes.delete(listener)
    },
    onLeaving: (listener: () => void) => {
      leavings.add(listener)
      return () => void leavings.delete(listener)
    },
    become: (state: 'front' | 'hidden') => {
      // Set first, so that a listener that looks at `state` already finds the new one.
      lifecycle.state = state
      for (const listener of changes) listener(state)
      // Hiding also counts as leaving, after the change listeners have heard of it.
      if (state === 'hidden') lifecycle.leave()
    },
    leave: () => {
      for (const listener of leavings) listener()
    },
  }
  return lifecycle
}
