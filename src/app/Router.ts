import { observableRef, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { KeyedQueue } from '#core/async/KeyedQueue.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { guardMapping } from './guardMapping.ts'
import { redirect } from './redirect.ts'
import { pathOf, routeOf } from './routes.ts'

/** A page that has an address. */
export interface Place {
  /** How many pages lie below it in the browser's history. */
  readonly depth: number
  readonly location: string
  /** What doesn't belong into an address; gone after a reload. */
  readonly extras: Readonly<Record<string, unknown>>
}

const MOST_REDIRECTS = 5

/** Which page is open. Only links, notifications, the start and the session change that; screens open others by doors. */
export class Router extends InApp {
  /** The last one is on the screen. Those below it stay as the user left them. */
  places: readonly Place[] = [{ depth: depthHere(), location: '/splash', extras: {} }]
  /** The session that the places belong to. */
  generation: number
  /** Whether the server has declared a web page for this path. */
  hasWebScreen: (path: string) => boolean = () => false
  readonly #auth = this.app.get(AuthProvider)
  readonly #session = this.app.session
  #pendingLink: string | undefined
  /** Changes of the browser's history that are still to come: what it reports meanwhile is old. */
  #underway = 0
  readonly #steps = new KeyedQueue()

  constructor(app: App) {
    super(app)
    this.generation = this.#session.generation
    makeState(this, { places: observableRef, hasWebScreen: false })
  }

  get current(): Place {
    return this.places.at(-1)!
  }

  get path(): string {
    return pathOf(this.current.location)
  }

  /** Whether a page of the signed-in user is on the screen, so that he can be led to another one. */
  get isAtWork(): boolean {
    return Boolean(this.#auth.user) && this.path !== '/splash' && this.path !== '/v2/login'
  }

  /** Shows what the address names, and follows the browser and the session from now on. */
  start(): () => void {
    this.go(addressHere())
    addEventListener('popstate', this.follow)
    const stopFollowing = reaction(() => [this.#auth.user, this.#auth.initialized], this.followSession)
    return () => {
      removeEventListener('popstate', this.follow)
      stopFollowing()
    }
  }

  /** In place of the current page. */
  go(location: string) {
    this.show({ location: this.resolve(location), depth: this.current.depth, extras: {} })
  }

  /** Over the current page, which is there again after a step back. */
  open(location: string, extras: Place['extras'] = {}) {
    const to = this.resolve(location)
    const isHere = pathOf(to) === this.path
    // What lies over the page would hide where it is led to.
    if (isHere) pageStack.closeAll()
    this.show({ location: to, depth: this.current.depth + (isHere ? 0 : 1), extras })
  }

  /** The way out of a page: to the one below it, or home. */
  back() {
    if (this.current.depth > 0) void this.inTurn(async () => history.back())
    else this.go('/home')
  }

  private resolve(location: string): string {
    const { user, initialized } = this.#auth
    const visitor = { signedIn: Boolean(user), role: user?.role ?? '', checked: initialized }
    let place = location
    for (let turns = 0; turns <= MOST_REDIRECTS; turns++) {
      const { to, pendingLink } = redirect(place, visitor, this.#pendingLink, this.hasWebScreen)
      this.#pendingLink = pendingLink
      const next = to ?? (routeOf(place) ? place : guardMapping(place))
      if (next === place) return place
      place = next
    }
    return '/splash'
  }

  private show(place: Place) {
    const path = pathOf(place.location)
    const isDeeper = place.depth > this.current.depth
    if (path !== this.path) pageStack.closeAll()
    // A page is there once: a second home would ask and count everything twice.
    const below = this.places.filter(({ depth, location }) => depth < place.depth && pathOf(location) !== path)
    this.places = [...below, place]
    void this.write(place, isDeeper)
  }

  private write({ location, depth }: Place, isDeeper: boolean) {
    return this.inTurn(async () => {
      // The browser's steps for what lay over the old page go first, or Back would lead to them.
      const isHere = pathOf(location) === globalThis.location.pathname
      await pageStack.steps?.keep(isHere ? pageStack.depth : 0)
      if (isDeeper) history.pushState({ depth }, '', location)
      else if (location !== addressHere()) history.replaceState({ ...history.state, depth }, '', location)
    })
  }

  private async inTurn(step: () => Promise<void>) {
    this.#underway += 1
    await this.#steps.run('history', step)
    this.#underway -= 1
  }

  private follow() {
    const location = addressHere()
    if (this.#underway > 0 || location === this.current.location) return
    const isHere = pathOf(location) === this.path && depthHere() === this.current.depth
    // Back is closing a layer, and below it stands the address of before: nobody is led to that chat once more.
    if (isHere) history.replaceState(history.state, '', this.current.location)
    else this.show({ location: this.resolve(location), depth: depthHere(), extras: {} })
  }

  private followSession() {
    if (this.generation !== this.#session.generation) {
      this.generation = this.#session.generation
      this.places = [this.current]
      pageStack.closeAll()
    }
    // The page stays, and its address is read anew: another person may have signed in.
    this.show({ ...this.current, location: this.resolve(this.current.location) })
  }
}

const addressHere = () => location.pathname + location.search
const depthHere = (): number => (globalThis.history?.state as { depth?: number } | undefined)?.depth ?? 0
