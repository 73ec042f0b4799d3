import { isJsonObject, type JsonObject } from '../json/JsonObject.ts'

const SOON_SECONDS = 29 * 86_400
const SPARE_SECONDS = 60

/** What an access token says about itself; undefined when it can't be read. Nothing here proves that it is genuine. */
export function tokenPayload(token: string): JsonObject | undefined {
  const parts = token.split('.')
  if (parts.length !== 3) return undefined
  try {
    const binary = atob(parts[1]!.replaceAll('-', '+').replaceAll('_', '/'))
    const text = new TextDecoder().decode(Uint8Array.from(binary, (char) => char.charCodeAt(0)))
    const payload: unknown = JSON.parse(text)
    return isJsonObject(payload) ? payload : undefined
  } catch {
    return undefined
  }
}

export function tokenExpiry(token: string): Date | undefined {
  const seconds = tokenPayload(token)?.exp
  return typeof seconds === 'number' ? new Date(seconds * 1000) : undefined
}

export function isTokenExpired(token: string, now: Date): boolean {
  const payload = tokenPayload(token)
  if (!payload) return true
  return payload.exp !== undefined && !(secondsLeft(token, now) >= SPARE_SECONDS)
}

/** Within a day of being issued it is worth a new one, so that a phone left alone for weeks is still signed in. */
export const expiresSoon = (token: string, now: Date): boolean => secondsLeft(token, now) < SOON_SECONDS

const secondsLeft = (token: string, now: Date) => ((tokenExpiry(token)?.getTime() ?? Number.NaN) - now.getTime()) / 1000
