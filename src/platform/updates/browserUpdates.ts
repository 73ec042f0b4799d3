import { makeObservable, observable, runInAction } from 'mobx'
import type { Updates } from './Updates.ts'

export const browserUpdates = (): Updates => new BrowserUpdates()

const ASK_AGAIN_MS = 500

class BrowserUpdates implements Updates {
  waiting = false
  private registration: ServiceWorkerRegistration | undefined
  private takingOver = false
  private holds = 0
  private missed: (() => void) | undefined
  private registering: Promise<void> | undefined
  /** Another window let the newer app in, and this one still runs the older one. */
  private isBehind = false
  private readonly typedInto = new WeakSet<EventTarget>()

  constructor() {
    makeObservable(this, { waiting: observable })
    document.addEventListener('input', ({ target }) => target && this.typedInto.add(target), { capture: true })
    if (!navigator.serviceWorker?.controller) return
    // The first page needs the line for itself.
    if (document.readyState === 'complete') this.keepApp()
    else addEventListener('load', this.keepApp, { once: true })
  }

  keepApp = () => void this.register()

  look = async () => {
    await this.register()
    // The first one is new, and to ask for a newer one would wait for all the files that it still fetches.
    if (this.registration?.active) await this.registration.update().catch(() => {})
  }

  hold = () => {
    let isHeld = true
    this.holds += 1
    return () => {
      if (!isHeld) return
      isHeld = false
      this.holds -= 1
      if (this.holds > 0) return
      const { missed } = this
      this.missed = undefined
      missed?.()
    }
  }

  takeOver = () => {
    if (this.holds > 0) {
      this.missed = this.takeOver
      return
    }
    if (this.takingOver) return
    if (!this.registration?.waiting) {
      if (this.isBehind) location.reload()
      return
    }
    this.takingOver = true
    const ask = () => this.registration?.waiting?.postMessage('take over')
    ask()
    setInterval(() => {
      ask()
      wakeOlderWorker()
    }, ASK_AGAIN_MS)
  }

  leaveOldBuild = async () => {
    const own = document.querySelector('script[src]')?.getAttribute('src')
    const page = await fetch('/', { cache: 'no-store' }).then(
      (answer) => (answer.ok ? answer.text() : undefined),
      () => undefined,
    )
    // Many a network answers with a page of its own.
    if (!own || !page?.includes('/assets/') || page.includes(own)) return
    if (this.isBehind || !navigator.serviceWorker?.controller) return this.holds > 0 ? undefined : location.reload()
    // This phone has kept the old build, and would open it again.
    await this.look()
    this.takeOver()
  }

  private register(): Promise<void> {
    const canKeep = import.meta.env.PROD && 'serviceWorker' in navigator
    this.registering ??= canKeep ? this.start() : Promise.resolve()
    return this.registering
  }

  private async start(): Promise<void> {
    const { serviceWorker } = navigator
    let isFirst = !serviceWorker.controller
    serviceWorker.addEventListener('controllerchange', () => {
      if (this.takingOver || !isFirst) this.startAgain()
      isFirst = false
    })
    try {
      this.registration = await serviceWorker.register('/serviceWorker.js')
    } catch (error) {
      console.warn('The app works on this phone with a network only:', error)
      return
    }
    this.registration.addEventListener('updatefound', this.follow)
    this.follow()
  }

  private follow = () => {
    const look = () =>
      runInAction(() => {
        this.waiting = this.isBehind || Boolean(this.registration?.active && this.registration.waiting)
      })
    this.registration?.installing?.addEventListener('statechange', look)
    look()
  }

  /**
   * When another window let the newer app in, this one follows as soon as nobody sees it, and no field holds what was typed:
   * who looks up an amount in another app comes back to his form.
   */
  private startAgain = (): void => {
    this.isBehind = true
    // Whoever is told that his version may no longer run has a button then.
    runInAction(() => {
      this.waiting = true
    })
    const mayReload = this.takingOver || (document.visibilityState === 'hidden' && !this.holdsTyping())
    if (!mayReload) document.addEventListener('visibilitychange', this.startAgain, { once: true })
    else if (this.holds > 0) this.missed = this.startAgain
    else location.reload()
  }

  /** A box that was ticked always has a value, and a search that was left standing is no work. */
  private holdsTyping(): boolean {
    const fields = document.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>(
      'input:not([type=checkbox], [type=radio], [inputmode=search]), textarea',
    )
    return [...fields].some((field) => field.value && this.typedInto.has(field))
  }
}

/**
 * The newer app waits until the older one has answered every window. Chromium at times misses that moment, and looks
 * again only after a request that it has handed over itself, as for a page or for the script of a worker.
 */
function wakeOlderWorker(): void {
  // The manifest is no script, and so nothing runs.
  const request = new Worker('/manifest.webmanifest')
  request.onerror = (event) => event.preventDefault()
}
