/*
 * Queues the holders of each name within one test. `tails` maps a name to the promise that settles
 * once its last holder has released; a missing name is free.
 */
import type { Locks } from './Locks.ts'

export function testLocks(): Locks {
  const tails = new Map<string, Promise<void>>()
  const hold = (name: string) => {
    const before = tails.get(name)
    let release = () => {}
    const held = new Promise<void>((end) => {
      release = () => {
        // Only the last in the queue may clear the name; otherwise `tryHold` would succeed while
        // others still wait.
        if (tails.get(name) === tail) tails.delete(name)
        end()
      }
    })
    const tail = (before ?? Promise.resolve()).then(() => held)
    tails.set(name, tail)
    return { before, release }
  }
  return {
    exclusive: async (name, step) => {
      const { before, release } = hold(name)
      await before
      try {
        return await step()
      } finally {
        release()
      }
    },
    tryHold: async (name) => (tails.has(name) ? undefined : hold(name).release),
  }
}
