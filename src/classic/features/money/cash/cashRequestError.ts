/**
 * Turns the raw error of a cash request into a message, an optional hint and an icon for the user.
 * Errors about the balance come first and get a text built from the amounts in them. The others
 * are matched against a table of key words, and what matches nothing is shown in its own words
 * after a clean-up.
 */
export type ErrorIcon = 'error' | 'balance' | 'network' | 'validation' | 'unauthorized' | 'server'

export interface ErrorInfo {
  readonly message: string
  readonly hint?: string
  readonly icon: ErrorIcon
}

/**
 * The first entry with a matching word wins, so the order counts: "connection failed with 500" is
 * a network error and not one of the server. The words must be in lower case, since the error is
 * lowered before the search.
 */
const KINDS: readonly (readonly [words: readonly string[], ErrorInfo])[] = [
  [
    ['network', 'connection', 'timeout', 'no internet'],
    {
      message: 'Unable to connect to the server. Please check your internet connection.',
      hint: "💡 Make sure you're connected to Wi-Fi or mobile data and try again.",
      icon: 'network',
    },
  ],
  [
    ['validation', 'invalid', 'required field', 'must be'],
    // Its own words are the message.
    { message: '', hint: '💡 Please check all required fields and try again.', icon: 'validation' },
  ],
  [
    ['unauthorized', 'not authorized', 'permission denied', '401'],
    {
      message: "You don't have permission to perform this action.",
      hint: '💡 Please contact your administrator if you believe this is a mistake.',
      icon: 'unauthorized',
    },
  ],
  [
    ['500', 'server error', 'internal server'],
    {
      message: "Our servers are experiencing issues. This has been logged and we're working on it.",
      hint: '💡 Please try again in a few minutes.',
      icon: 'server',
    },
  ],
]

/** Why cash wasn't asked for, from the words of the server: what the user can do about it. */
export function classifyCashRequestError(error: unknown): ErrorInfo {
  // The prefixes go first, so that they don't end up in a message shown in its own words.
  const said = String(error).replace('Exception: ', '').replace('Failed to create cash request: ', '')
  const says = (words: readonly string[]) => words.some((word) => said.toLowerCase().includes(word))
  // This has to come before the table: "insufficient balance: request is for 500" contains "500"
  // and would otherwise be taken for a server error.
  if (says(['insufficient balance', 'not enough balance', 'has 0.00'])) return ofBalance(said)
  const known = KINDS.find(([words]) => says(words))?.[1]
  // The entry found overrides the plain 'error' icon. Its message is replaced when it is empty, as
  // for validation, or when there is no entry at all.
  return { icon: 'error', ...known, message: known?.message || cleanErrorMessage(said) }
}

function ofBalance(said: string): ErrorInfo {
  // From "insufficient balance: request is for 500, has 200.5" come 500 and 200.5, and the message
  // names ₹500.00 and ₹200.50. An amount that isn't found is undefined, which is not the same as a
  // balance of 0.
  const [asked, held] = [/request is for ([\d.]+)/, /has ([\d.]+)/].map((pattern) => numberIn(pattern.exec(said)?.[1]))
  const has = `₹${(held ?? 0).toFixed(2)}`
  const message =
    asked !== undefined && held !== undefined
      ? `You're requesting ₹${asked.toFixed(2)} but only have ${has} available.`
      : held === 0
        ? 'You currently have no cash available.'
        : "You don't have enough cash to complete this request."
  const hint = asked
    ? `💡 Try requesting less than ${has} or contact your manager to request cash.`
    : '💡 Contact your manager to request cash before trying again.'
  return { message, hint, icon: 'balance' }
}

const numberIn = (text: string | undefined) => (text && Number.isFinite(Number(text)) ? Number(text) : undefined)

/** Without what some servers leave in their messages. */
export function cleanErrorMessage(message: string): string {
  // "Exception: Error: no  till" becomes "No till": both prefixes go, and runs of spaces shrink to
  // one. An empty message stays empty.
  const clean = message
    .replace(/%!s\(func\(\) string=0x[a-f0-9]+\)/g, '')
    .replace('Exception: ', '')
    .replace('Error: ', '')
    .trim()
    .replace(/\s+/g, ' ')
  return clean.charAt(0).toUpperCase() + clean.slice(1)
}
