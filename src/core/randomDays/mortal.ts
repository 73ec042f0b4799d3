import type { Platform } from '#platform/Platform.ts'
import { testPreferences } from '#platform/preferences/testPreferences.ts'

/** One for each who waits: a common one would keep every app that has died, with its whole day. */
const never = () => new Promise<never>(() => {})

/**
 * The platform of an app that can be killed. From then on nothing that it still does reaches the disk, the server or
 * another window, and its locks are free, as after the end of a browser.
 */
export function mortal(platform: Platform): { platform: Platform; kill: () => void } {
  const { preferences, boxes, files, secrets, locks, windows, lifecycle, clock, sockets, connectivity } = platform
  const death = Promise.withResolvers<void>()
  const releases = new Set<() => void>()
  let isDead = false

  const whileAlive = async <T>(work: Promise<T>): Promise<T> => {
    try {
      const end = await work
      return isDead ? never() : end
    } catch (error) {
      if (isDead) return never()
      throw error
    }
  }
  const heard =
    <Args extends unknown[]>(listener: (...args: Args) => void) =>
    (...args: Args) =>
      isDead ? undefined : listener(...args)
  /** For what answers promises only. */
  const mortalPart = <T extends object>(part: T): T =>
    new Proxy(part, {
      get: (of, name) => {
        const value = Reflect.get(of, name)
        if (typeof value !== 'function') return value
        return (...args: unknown[]) => (isDead ? never() : whileAlive(value.apply(of, args)))
      },
    })

  return {
    kill: () => {
      isDead = true
      death.resolve()
      for (const release of releases) release()
    },
    platform: {
      ...platform,
      windowMemory: testPreferences(),
      preferences: {
        ...preferences,
        setString: (key, value) => !isDead && preferences.setString(key, value),
        remove: (key) => !isDead && preferences.remove(key),
      },
      boxes: { open: (name) => mortalPart(boxes.open(name)), deleteAll: mortalPart(boxes).deleteAll },
      files: mortalPart(files),
      secrets: mortalPart(secrets),
      fetch: (request, onSent) => (isDead ? never() : whileAlive(platform.fetch(request, onSent))),
      sockets: {
        open: (address, { onOpen, onMessage, onClose }) =>
          sockets.open(address, { onOpen: heard(onOpen), onMessage: heard(onMessage), onClose: heard(onClose) }),
      },
      locks: {
        exclusive: <T>(name: string, step: () => Promise<T>) =>
          // Its end is never heard: only the lock goes.
          whileAlive(locks.exclusive(name, () => Promise.race([step(), death.promise]))) as Promise<T>,
        tryHold: async (name) => {
          const release = await locks.tryHold(name)
          if (release) releases.add(release)
          return release
        },
      },
      windows: {
        post: heard(windows.post),
        hear: (topic, listener) => windows.hear(topic, heard(listener)),
      },
      connectivity: {
        get kind() {
          return connectivity.kind
        },
        reachable: () => whileAlive(connectivity.reachable()),
        onChange: (listener) => connectivity.onChange(heard(listener)),
      },
      lifecycle: {
        get state() {
          return lifecycle.state
        },
        onChange: (listener) => lifecycle.onChange(heard(listener)),
        onLeaving: (listener) => lifecycle.onLeaving(heard(listener)),
      },
      clock: {
        now: clock.now,
        wait: (ms) => whileAlive(clock.wait(ms)),
        after: (ms, work) => clock.after(ms, heard(work)),
        every: (ms, work) => clock.every(ms, heard(work)),
      },
    },
  }
}
