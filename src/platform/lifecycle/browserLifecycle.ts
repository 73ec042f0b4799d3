/*
 * Tells from the page's visibility whether the app is in front, and passes changes on to
 * listeners. The state is worked out at each call and never stored. Each subscription returns the
 * function that ends it.
 */
import type { Lifecycle } from './Lifecycle.ts'

export function browserLifecycle(): Lifecycle {
  const state = () => (document.visibilityState === 'visible' ? 'front' : 'hidden')
  const listen = (target: EventTarget, type: string, work: () => void) => {
    target.addEventListener(type, work)
    return () => target.removeEventListener(type, work)
  }
  return {
    get state() {
      return state()
    },
    onChange: (listener) => listen(document, 'visibilitychange', () => listener(state())),
    onLeaving: (listener) => {
      // A phone ends hidden pages without another word: being hidden is the last sure sign.
      const hidden = listen(document, 'visibilitychange', () => state() === 'hidden' && listener())
      // One departure can fire both events, so a listener must bear being called twice.
      const left = listen(window, 'pagehide', listener)
      return () => {
        hidden()
        left()
      }
    },
  }
}
