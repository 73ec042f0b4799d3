import { mayOpen } from '#core/access/permissions.ts'
import { guardMapping } from './guardMapping.ts'
import { pathOf } from './routes.ts'

export interface Visitor {
  readonly signedIn: boolean
  readonly role: string
  /** Whether the stored session has been read. */
  readonly checked: boolean
}

export interface Redirected {
  /** Where to go instead; undefined leaves the location open. */
  readonly to?: string
  /** A link that was opened before the session was known. It waits and is followed once. */
  readonly pendingLink?: string
}

/** Whether the server has declared a web page for this path. */
type HasWebScreen = (path: string) => boolean

const SIGN_IN = new Set([
  '/v2/login',
  '/phone-login',
  '/otp-verification',
  '/pre-registration',
  '/registration-form',
  '/firebase-registration',
])

/** Asked before every navigation, and again whenever somebody signs in or out. */
export function redirect(
  location: string,
  visitor: Visitor,
  pendingLink: string | undefined,
  hasWebScreen: HasWebScreen,
): Redirected {
  const path = pathOf(location)
  const waiting = { pendingLink }
  if (path === '/') return { to: '/splash', ...waiting }
  if (path === '/splash') return waiting

  const { signedIn, role } = visitor
  const signsIn = SIGN_IN.has(path)
  const calls = path.startsWith('/team-calls')
  if (!signedIn && !signsIn && !calls) {
    return visitor.checked ? { to: '/v2/login' } : { to: '/splash', pendingLink: pendingLink ?? location }
  }
  if (signedIn && pendingLink && path === '/home') {
    const to = placeOf(pendingLink, hasWebScreen)
    return to !== location && mayOpen(role, pageOf(to)) ? { to } : redirect(location, visitor, undefined, hasWebScreen)
  }
  if (signsIn && path !== '/v2/login') return { to: '/v2/login', ...waiting }
  if (!signedIn) return waiting
  if (signsIn) return { to: '/home', ...waiting }
  if (calls) return waiting
  const to = placeOf(location, hasWebScreen)
  if (to !== location) return { to, ...waiting }
  return mayOpen(role, pageOf(location)) ? waiting : { to: '/home', ...waiting }
}

/** Whoever closes a page comes home: a web page in its place would be closed for ever. */
const HOME = new Set(['/home', '/v2/home'])

function placeOf(location: string, hasWebScreen: HasWebScreen): string {
  const page = pageOf(location)
  return hasWebScreen(page) && !HOME.has(page) ? `/app-web?p=${encodeURIComponent(page)}` : guardMapping(location)
}

/** A web page that stands in for one of ours is open to the same people. */
function pageOf(location: string): string {
  const path = pathOf(location)
  return path === '/app-web' ? (new URLSearchParams(location.slice(path.length)).get('p') ?? '') : path
}
