import { action, observable } from 'mobx'
import type { Updates } from './Updates.ts'

/** `arrive()` puts a newer build on the phone; `takenOver` tells whether the app let it in. */
export function testUpdates(): Updates & { readonly takenOver: boolean; arrive(): void } {
  const state = observable({ waiting: false, takenOver: false })
  return {
    get waiting() {
      return state.waiting
    },
    get takenOver() {
      return state.takenOver
    },
    keepApp: () => {},
    look: async () => {},
    leaveOldBuild: async () => {},
    hold: () => () => {},
    takeOver: action(() => {
      state.takenOver ||= state.waiting
    }),
    arrive: action(() => {
      state.waiting = true
    }),
  }
}
