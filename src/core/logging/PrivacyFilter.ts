import { isJsonObject } from '../json/JsonFields.ts'
import {
  carriesPendingToken,
  hiddenIn,
  isEntryCode,
  isPersonalKey,
  isSecretKey,
  PERSONAL_KEY,
  SECRET_KEY,
} from './privateKeys.ts'

const HIDDEN = '[REDACTED]'
const LONGEST = 2000
/** Of a long text: so much holds its first 2000 letters, whatever is hidden before them. */
const MOST_READ = 8000
const HEADERS = new Set(['authorization', 'cookie', 'set-cookie', 'x-auth-token', 'x-api-key', 'x-session-id'])

/** A JSON value that is no object or list: a text with whatever it escapes, a number, a word. */
const VALUE = String.raw`(?:"(?:[^"\\]|\\.)*"?|-?[\d.][\d.eE+-]*)`
const personalPairs = new RegExp(String.raw`"(${PERSONAL_KEY})"(\s*:\s*)${VALUE}`, 'gi')
const secretPairs = new RegExp(String.raw`"(?:${SECRET_KEY})"\s*:\s*${VALUE}`, 'gi')
const codePairs = new RegExp(String.raw`"(code)"\s*:\s*(${VALUE})`, 'gi')
const codeParameters = /\b(code)=([^&\s"']+)/gi
const spokenCodes = /\b(code|otp|pin)([\s:=]+(?:is\s+)?)\d{6}\b/gi
// What a pattern may begin with is looked for behind it too: else a long photo in a body is read once for each letter.
const secretParameters = /(?<![\w-])([\w-]*(?:password|token|secret|otp|pin|api_?key))(\s*[:=]\s*)[^&\s"'[]+/gi

const SECRET_TEXTS = [
  /Bearer\s+[A-Za-z0-9\-_.]+/gi,
  // card numbers, tax numbers, identity numbers, keys
  /\b\d{4}[-\s]?\d{4}[-\s]?\d{4}[-\s]?\d{4}\b/g,
  /\b[A-Z]{5}\d{4}[A-Z]\b/g,
  /\b\d{12}\b/g,
  /"[A-Za-z0-9+/]{40,}={0,2}"/g,
]
const PHONE = /\+?\d{10,13}/g
const EMAIL = /(?<![\w.+%-])[\w.+%-]+?(?:@|%40)[\w-]+\.[\w.-]+/gi

/** Keeps people and what opens their accounts out of everything that the app writes about itself. */
export const PrivacyFilter = {
  redact,
  sanitizeMap,
  sanitizeList: (list: readonly unknown[]): unknown[] => list.map(sanitizeValue),
  sanitizeMessage,
  /** As `sanitizeMessage`, but no longer than a line of the log may be. */
  sanitizeLine: (text: string): string => shortened(text, sanitizeMessage),
  maskPhone,
  maskEmail,
  sanitizeHeaders,
  sanitizeUrl,
  truncate: (text: string): string => truncate(text),
  /** `more`: how much of the body isn't in the text at all. */
  sanitizeBody: (text: string, more = 0): string => shortened(text, redact, more),
}

function redact(text: string): string {
  const besideToken = carriesPendingToken(text)
  const safe = text
    .replace(personalPairs, `"$1"$2"${HIDDEN}"`)
    .replace(secretPairs, HIDDEN)
    .replace(codePairs, (pair, key, value) =>
      isEntryCode(key, value.startsWith('"') && value.slice(1, -1), besideToken) ? HIDDEN : pair,
    )
    .replace(codeParameters, (pair, key, value) => (isEntryCode(key, value, besideToken) ? `${key}=${HIDDEN}` : pair))
    .replace(secretParameters, `$1$2${HIDDEN}`)
    .replace(spokenCodes, `$1$2${HIDDEN}`)
  return SECRET_TEXTS.reduce((rest, pattern) => rest.replace(pattern, HIDDEN), safe)
}

function sanitizeValue(value: unknown): unknown {
  if (typeof value === 'string') return redact(value)
  if (Array.isArray(value)) return value.map(sanitizeValue)
  return isJsonObject(value) ? sanitizeMap(value) : value
}

function sanitizeMap(map: Readonly<Record<string, unknown>>): Record<string, unknown> {
  const isHidden = hiddenIn(map)
  return Object.fromEntries(
    Object.entries(map).map(([key, value]) => [key, isHidden(key) ? HIDDEN : sanitizeValue(value)]),
  )
}

function sanitizeHeaders(headers: Readonly<Record<string, unknown>>): Record<string, unknown> {
  return Object.fromEntries(
    Object.entries(headers).map(([name, value]) => {
      if (HEADERS.has(name.toLowerCase()) || isSecretKey(name)) return [name, HIDDEN]
      return [name, typeof value === 'string' ? redact(value) : value]
    }),
  )
}

function sanitizeUrl(url: string): string {
  const besideToken = carriesPendingToken(url)
  const safe = url.replace(/(?<![^?&#=/])([^?&#=/]+)=([^&#]+)/g, (pair, name: string, value: string) => {
    const isSecret = isSecretKey(name) || /key$/i.test(name) || isEntryCode(name, value, besideToken)
    if (isSecret) return `${name}=${HIDDEN}`
    return isPersonalKey(name) && maskPeople(value) === value ? `${name}=${HIDDEN}` : pair
  })
  return maskPeople(safe)
}

function sanitizeMessage(text: string): string {
  return maskPeople(redact(text))
}

const maskPeople = (text: string) => text.replace(PHONE, maskPhone).replace(EMAIL, maskEmail)

/** "+919876543210" → "+********3210" */
function maskPhone(phone: string): string {
  const digits = phone.replace('+', '')
  return (phone.startsWith('+') ? '+' : '') + '*'.repeat(Math.max(0, digits.length - 4)) + digits.slice(-4)
}

/** "ramesh1@shop.in" → "ra***h1@shop.in" */
function maskEmail(email: string): string {
  const [name = '', domain = ''] = email.split(/@|%40/i)
  const masked = name.length > 4 ? name.slice(0, 2) + '*'.repeat(name.length - 4) + name.slice(-2) : '****'
  return `${masked}@${domain}`
}

const shortened = (text: string, clean: (text: string) => string, more = 0): string =>
  truncate(clean(text.slice(0, MOST_READ)), more + Math.max(0, text.length - MOST_READ))

function truncate(text: string, more = 0): string {
  const over = text.length + more - LONGEST
  return over > 0 ? `${text.slice(0, LONGEST)}... [TRUNCATED ${over} chars]` : text
}
