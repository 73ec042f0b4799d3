/*
 * Checks payload reading and both expiry limits against one fixed moment, with tokens built here
 * whose outer parts are mere filler.
 */
import { expect, test } from 'vitest'
import { expiresSoon, isTokenExpired, tokenPayload } from './accessToken.ts'

const now = new Date('2026-01-15T06:30:00Z')
/**
 * `btoa` throws on characters above 255, so the JSON goes in as UTF-8 bytes.
 */
const token = (claims: object) =>
  `x.${btoa(String.fromCharCode(...new TextEncoder().encode(JSON.stringify(claims)))).replace(/=+$/, '')}.x`
const expiring = (seconds: number) => token({ exp: now.getTime() / 1000 + seconds })

test('a token is expired a minute early, and when it can’t be read', () => {
  // An `exp` of 'soon' leaves NaN seconds, which fails `>= 60` and so counts as expired.
  const expired = ['', 'a.b', 'a.%.c', expiring(59), token({ exp: 'soon' })]
  expect(expired.map((one) => isTokenExpired(one, now))).toEqual(expired.map(() => true))
  expect([expiring(61), token({})].map((one) => isTokenExpired(one, now))).toEqual([false, false])
  expect([expiring(29 * 86_400 - 1), expiring(29 * 86_400 + 1), token({})].map((one) => expiresSoon(one, now))).toEqual(
    [true, false, false],
  )
  expect(tokenPayload(token({ name: 'आशा' }))).toEqual({ name: 'आशा' })
})
