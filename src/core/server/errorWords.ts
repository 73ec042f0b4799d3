import type { JsonObject } from '../json/JsonFields.ts'
import { type ApiResponse, asObject } from './ApiResponse.ts'
import { knownWords } from './Reason.ts'

/** Picks what the server says about a failure out of its answer. */
export type ErrorWords = (body: JsonObject) => string | undefined

/** Words of developers: a text that holds one of them tells the user nothing, and may tell a stranger too much. */
const INTERNAL =
  /api_key|api-key|apikey|openai|gpt|claude|gemini|anthropic|secret|token|credential|password|internal server|stack trace|traceback|sql|database error|connection refused|null pointer|undefined|exception:|client not available|not configured|environment variable|env var|wrongjson:/i

const isInternalText = (text: string): boolean => INTERNAL.test(text)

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
