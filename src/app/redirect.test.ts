/*
 * Runs `redirect` over a table of locations, visitors and waiting links and compares the whole
 * answer. The rows follow a visitor from the unread session through signing in to the limits of a
 * role, and `hasWebScreen` takes the place of what the server declares.
 */
import { expect, test } from 'vitest'
import { type Redirected, redirect, type Visitor } from './redirect.ts'

const ID = '9f1b2c3d-0000-0000-0000-00000000000a'
const starting: Visitor = { signedIn: false, role: '', checked: false }
const signedOut: Visitor = { signedIn: false, role: '', checked: true }
const as = (role: string): Visitor => ({ signedIn: true, role, checked: true })
/**
 * Both home pages are declared as well, to show that `redirect` leaves them where they are instead
 * of sending them to `/app-web`.
 */
const hasWebScreen = (path: string) => ['/help/rates', '/bank-accounts', '/home', '/v2/home'].includes(path)

// A waiting link that the role may not open is dropped: for a salesman '/bank-accounts' is
// refused, `/home` is judged again without it, and the answer is `{}`.
test.each<[string, Visitor, string | undefined, Redirected]>([
  ['/', starting, undefined, { to: '/splash' }],
  ['/splash', starting, '/vendors', { pendingLink: '/vendors' }],
  [`/home?group=${ID}`, starting, undefined, { to: '/splash', pendingLink: `/home?group=${ID}` }],
  ['/vendors', starting, '/home?tab=stock', { to: '/splash', pendingLink: '/home?tab=stock' }],
  ['/v2/login', starting, undefined, {}],
  ['/team-calls/in-call', starting, undefined, {}],
  ['/home', signedOut, `/home?group=${ID}`, { to: '/v2/login' }],
  ['/phone-login', signedOut, undefined, { to: '/v2/login' }],
  ['/v2/login', as('owner'), undefined, { to: '/home' }],
  ['/home', as('owner'), `/chat?group=${ID}`, { to: `/home?group=${ID}` }],
  ['/home', as('owner'), '/debug-logs', {}],
  ['/home', as('salesman'), '/v2/team', {}],
  ['/home', as('owner'), '/help/rates', { to: '/app-web?p=%2Fhelp%2Frates' }],
  ['/home?tab=stock', as('owner'), undefined, {}],
  ['/v2/home', as('owner'), undefined, {}],
  ['/v2/team', as('salesman'), undefined, { to: '/home' }],
  ['/v2/team', as(' Manager '), undefined, {}],
  ['/vendors', as('executive'), undefined, {}],
  ['/v2/deposits', as('executive'), undefined, { to: '/home' }],
  ['/staff', as('manager'), undefined, { to: '/v2/team' }],
  ['/team-calls/in-call', as('salesman'), undefined, {}],
  ['/help/rates', as('salesman'), undefined, { to: '/app-web?p=%2Fhelp%2Frates' }],
  ['/app-web?p=%2Fhelp%2Frates', as('salesman'), undefined, {}],
  ['/app-web?p=%2Fbank-accounts', as('salesman'), undefined, { to: '/home' }],
  ['/app-web?p=%2Fbank-accounts', as('owner'), undefined, {}],
  ['/home', as('salesman'), '/bank-accounts', {}],
  ['/app-web?p=%2Fother', as('salesman'), undefined, { to: '/home' }],
])('%s for %j with %s waiting', (location, visitor, pendingLink, redirected) => {
  // `redirect` often answers with `pendingLink: undefined`. `toEqual` counts that as absent, so
  // the table can say `{}`; `toStrictEqual` would fail.
  expect(redirect(location, visitor, pendingLink, hasWebScreen)).toEqual(redirected)
})
