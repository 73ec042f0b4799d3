/*
 * Holds a screen wake lock from the call until the returned function is called, asking again
 * whenever the page becomes visible.
 */
import type { Awake } from './Awake.ts'

export const browserAwake: Awake = () => {
  let lock: WakeLockSentinel | undefined
  let isWanted = true
  const release = () => {
    // A failed release is ignored; nobody waits for it.
    lock?.release().catch(() => {})
    lock = undefined
  }
  const ask = async () => {
    // The browser takes it away with each look at another app.
    if (document.visibilityState !== 'visible' || !navigator.wakeLock) return
    const got = await navigator.wakeLock.request('screen').catch(() => undefined)
    // Lets go of the former lock before `lock` is overwritten, or nothing could release it any
    // more.
    release()
    lock = got
    // The caller may have stopped while the request was pending, so a lock that comes late is
    // given back at once.
    if (!isWanted) release()
  }
  void ask()
  document.addEventListener('visibilitychange', ask)
  return () => {
    isWanted = false
    document.removeEventListener('visibilitychange', ask)
    release()
  }
}
