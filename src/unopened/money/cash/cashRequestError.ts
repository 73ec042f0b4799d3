/*
 * Turns a refused cash request into an icon, a message and often a hint. A lack of balance is
 * looked for first in the server's words, then come the kinds with fixed texts, and whatever is
 * left shows the server's own message after cleaning. The order matters, since the first match
 * decides.
 */
import type { ApiResponse } from '#core/server/ApiResponse.ts'

export type ErrorIcon = 'error' | 'balance' | 'network' | 'validation' | 'unauthorized' | 'server'

export interface ErrorInfo {
  readonly message: string
  readonly hint?: string
  readonly icon: ErrorIcon
}

/**
 * The kinds whose texts are fixed. The other three build theirs from what the server said.
 */
type Kind = Exclude<ErrorIcon, 'error' | 'balance' | 'validation'>

const KINDS: Readonly<Record<Kind, Omit<ErrorInfo, 'icon'>>> = {
  network: {
    message: 'Unable to connect to the server. Please check your internet connection.',
    hint: "💡 Make sure you're connected to Wi-Fi or mobile data and try again.",
  },
  unauthorized: {
    message: "You don't have permission to perform this action.",
    hint: '💡 Please contact your administrator if you believe this is a mistake.',
  },
  server: {
    message: "Our servers are experiencing issues. This has been logged and we're working on it.",
    hint: '💡 Please try again in a few minutes.',
  },
}

/** Why cash wasn't asked for: what the user can do about it. */
export function classifyCashRequestError(refusal: ApiResponse): ErrorInfo {
  const said = refusal.said ?? ''
  // The server's text is lowered before the search but the words are not, so they have to be given
  // in lower case.
  const says = (...words: readonly string[]) => words.some((word) => said.toLowerCase().includes(word))
  if (says('insufficient balance', 'not enough balance', 'has 0.00')) return ofBalance(said)
  // What the response itself shows goes before its wording, which can add nothing but a missing
  // permission.
  const kind = kindOf(refusal) ?? (says('not authorized', 'permission denied') ? 'unauthorized' : undefined)
  if (kind) return { icon: kind, ...KINDS[kind] }
  const message = cleanErrorMessage(said) || 'Failed to create cash request'
  return says('validation', 'invalid', 'required field', 'must be')
    ? { message, hint: '💡 Please check all required fields and try again.', icon: 'validation' }
    : { message, icon: 'error' }
}

function kindOf({ reason, statusCode = 0, mayHaveArrived }: ApiResponse): Kind | undefined {
  // Comes first, because a request that never arrived has no server status worth judging.
  if (!mayHaveArrived) return 'network'
  if (statusCode >= 500) return 'server'
  return reason === 'denied' || reason === 'unauthorized' || statusCode === 401 ? 'unauthorized' : undefined
}

function ofBalance(said: string): ErrorInfo {
  // From "request is for 1500 but user has 200.50" come 1500 and 200.5, shown as ₹1500.00 and
  // ₹200.50. From "executive has 0.00" comes just a held 0, which leads to the message about no
  // cash.
  const [asked, held] = [/request is for ([\d.]+)/, /has ([\d.]+)/].map((pattern) => numberIn(pattern.exec(said)?.[1]))
  const has = `₹${(held ?? 0).toFixed(2)}`
  const message =
    asked !== undefined && held !== undefined
      ? `You're requesting ₹${asked.toFixed(2)} but they only have ${has} available.`
      : held === 0
        ? 'They currently have no cash available.'
        : "They don't have enough cash to complete this request."
  const hint = asked
    ? `💡 Try requesting less than ${has} or contact your manager to request cash.`
    : '💡 Contact your manager to request cash before trying again.'
  return { message, hint, icon: 'balance' }
}

/**
 * The text "0.00" isn't empty and so gives 0, not undefined. Something like "1.2.3" is no number
 * and gives undefined.
 */
const numberIn = (text: string | undefined) => (text && Number.isFinite(Number(text)) ? Number(text) : undefined)

/** Without what some servers leave in their messages. */
export function cleanErrorMessage(message: string): string {
  // The leftover marker goes before trimming, as it can leave spaces at the end, and the capital
  // comes last, when the first letter is known. So "Error: ask  less" becomes "Ask less".
  const clean = message
    .replace(/%!s\(func\(\) string=0x[a-f0-9]+\)/g, '')
    .replace('Exception: ', '')
    .replace('Error: ', '')
    .trim()
    .replace(/\s+/g, ' ')
  return clean.charAt(0).toUpperCase() + clean.slice(1)
}
