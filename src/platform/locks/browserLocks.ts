/*
 * Shares named locks between windows through the browser's Web Locks.
 */
import type { Locks } from './Locks.ts'

export function browserLocks(): Locks {
  return {
    exclusive: (name, step) => navigator.locks.request(name, step) as ReturnType<typeof step>,
    tryHold: (name) =>
      new Promise((answer, fail) => {
        navigator.locks
          .request(name, { ifAvailable: true }, (lock) => {
            if (!lock) return answer(undefined)
            // The browser keeps the lock until this promise settles, so its resolver serves as the
            // release.
            return new Promise<void>((release) => answer(release))
          })
          .catch(fail)
      }),
  }
}
