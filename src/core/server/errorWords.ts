import type { JsonObject } from '../json/JsonFields.ts'
import { type ApiResponse, asObject } from './ApiResponse.ts'
import { type KnownWords, knownWords } from './Reason.ts'

/** Picks what the server says about a failure out of its answer. */
export type ErrorWords = (body: JsonObject, status: number) => string | undefined

/** Words of developers: a text that holds one of them tells the user nothing, and may tell a stranger too much. */
const INTERNAL =
  /api_key|api-key|apikey|openai|gpt|claude|gemini|anthropic|secret|token|credential|password|internal server|stack trace|traceback|sql|database error|connection refused|null pointer|undefined|exception:|client not available|not configured|environment variable|env var|wrongjson:/i

const BY_STATUS: Readonly<Record<number, string>> = {
  400: 'Invalid request. Please check your input and try again.',
  401: 'Session expired. Please login again.',
  403: 'Access denied. Please check your permissions.',
  404: 'Service not available. Please try again later.',
  408: 'Request timed out. Please try again.',
  429: 'Too many requests. Please wait a moment and try again.',
  500: 'Service temporarily unavailable. Please try again in a moment.',
  502: 'Server is undergoing maintenance. Please try again later.',
  503: 'Server is undergoing maintenance. Please try again later.',
  504: 'Server took too long to respond. Please try again.',
}

const FRIENDLY: Readonly<Record<KnownWords, string>> = {
  accountTaken: 'Username or email already exists. Please use a different phone number.',
  phoneTaken: 'This phone number is already registered.',
  notYourShop: 'Selected shop is invalid or not accessible.',
  shopNeeded: 'Please select a shop for the salesman.',
  wrongLogin: 'Invalid username or password.',
  unauthorized: 'You are not authorized to perform this action.',
  sessionOver: 'Your session has expired. Please login again.',
  tooMany: 'Too many requests. Please wait a moment and try again.',
}

const friendlyText = (message: string) => {
  const known = knownWords(message)
  return known && FRIENDLY[known]
}

/** The plain rewording of a server's error text; the text itself when there is none. */
export const friendlyUserError = (message: string): string => friendlyText(message) ?? message

export const statusText = (status: number): string => BY_STATUS[status] ?? 'Something went wrong. Please try again.'

const isInternalText = (text: string): boolean => INTERNAL.test(text)

/** A server's text as a user may read it. Status 0 stands for a text that comes from an error of our own. */
export const shownServerText = (text: string, status: number): string =>
  isInternalText(text) ? (friendlyText(text) ?? statusText(status)) : text

export const errorOrMessage: ErrorWords = (body) => textOf(body.error) ?? textOf(body.message)
export const messageOrError: ErrorWords = (body) => textOf(body.message) ?? textOf(body.error)

/** What the user is told of a refusal: the server's own words, else why there are none. */
export function refusalOf(
  status: number,
  body: JsonObject,
  words: readonly (string | undefined)[],
): Pick<ApiResponse, 'said' | 'reason'> {
  const all = words.filter(Boolean).join('\n').trim()
  const said = words
    .filter((text) => text && !isInternalText(text))
    .join('\n')
    .trim()
  if (status === 403 && (!said || body.required_role)) return { reason: 'denied' }
  const known = knownWords(all)
  if (known) return { reason: known }
  if (said) return { said }
  if (status === 401) return { reason: 'tokenRefused' }
  if (status === 429) return { reason: 'tooMany' }
  return { reason: all ? 'hidden' : status === 409 ? 'conflict' : 'refused' }
}

const textOf = (value: unknown): string | undefined => {
  if (typeof value === 'string' && value.trim()) return value
  const inner = asObject(value)?.message
  return typeof inner === 'string' && inner.trim() ? inner : undefined
}
