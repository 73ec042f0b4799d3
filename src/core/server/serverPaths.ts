/** Calls that begin without a session. A 401 there is an answer for the caller, not the end of anybody's session. */
const OPEN = [
  '/api/auth/verify-otp',
  '/api/auth/send-otp',
  '/api/auth/check-user',
  '/api/auth/register',
  '/api/auth/login',
  '/api/auth/force-login-otp',
  '/api/auth/verify-firebase-token',
  '/api/auth/verify-2fa',
  '/api/auth/refresh',
  '/api/admin/validate/email',
  '/api/admin/validate/phone',
  '/api/admin/validate/tenant',
  '/api/app/version-check',
]

/** Codes by the server's own SMS: this app proves phone numbers another way and never asks for them. */
const SMS = ['/api/auth/send-otp', '/api/auth/check-user', '/api/auth/send-otp-registration']

export const isOpenPath = (path: string): boolean => OPEN.some((open) => path.startsWith(open))

export const isSmsPath = (path: string): boolean => SMS.includes(plainPath(path))

const plainPath = (path: string) =>
  `/${path
    .replace(/[?#].*/s, '')
    .toLowerCase()
    .split('/')
    .filter(Boolean)
    .join('/')}`

export interface Address {
  readonly url: URL
  /** Whether it leads to our own server. No other one gets credentials. */
  readonly isOurs: boolean
}

/** Where a request goes. Throws for an address that would lead elsewhere than it says. */
export function addressOf(path: string, query: Record<string, string>, server: string): Address {
  const isFull = !path.startsWith('/')
  const url = new URL(isFull ? path : server + path)
  const isOurs = url.origin === new URL(server).origin
  const said = path.replace(/[?#].*/s, '')
  const isSafe = isFull
    ? isOurs || url.protocol === 'https:'
    : url.href.startsWith(server + said) && !said.includes('//')
  if (!isSafe) throw new Error('This address leads elsewhere than it says')
  for (const [name, value] of Object.entries(query)) url.searchParams.append(name, value)
  return { url, isOurs }
}
