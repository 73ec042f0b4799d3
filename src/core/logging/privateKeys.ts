/** Whatever is or ends in one of these: new_password, pending_token, transfer_otp, upi_pin … */
const SECRET_ENDS = 'password|token|secret|otp|pin'
const SECRET_NAMES =
  'jwt|api_key|x-api-key|private_key|authorization|bearer|cookie|set-cookie|credit_card|card_number|cvv|expiry|verification_id|credential'
const PERSONAL_NAMES =
  'phone|mobile|phone_number|username|account_number|ifsc_code|account_holder_name|first_name|last_name|contact_person|tax_id|email'

/** As parts of larger patterns, ignoring case. */
export const SECRET_KEY = `[\\w-]*(?:${SECRET_ENDS})|${inBothCases(SECRET_NAMES)}`
export const PERSONAL_KEY = inBothCases(PERSONAL_NAMES)

const secret = new RegExp(`^(?:${SECRET_KEY})$`, 'i')
const personal = new RegExp(`^(?:${PERSONAL_KEY})$`, 'i')
const pendingToken = /pending_?token/i

export const isSecretKey = (key: string): boolean => secret.test(key)
export const isPersonalKey = (key: string): boolean => personal.test(key)

/** A sign-in that waits for its second factor is finished by this token and a code together. */
export const carriesPendingToken = (text: string): boolean => pendingToken.test(text)

/** A code that lets somebody in: whatever stands beside such a token, else four to eight digits in a text. */
export const isEntryCode = (key: string, value: unknown, besidePendingToken: boolean): boolean =>
  /^code$/i.test(key) && (besidePendingToken || (typeof value === 'string' && /^\d{4,8}$/.test(value)))

/** Which entries of one map hide their values. */
export function hiddenIn(map: Readonly<Record<string, unknown>>): (key: string) => boolean {
  const besidePendingToken = Object.keys(map).some(carriesPendingToken)
  return (key) => isSecretKey(key) || isPersonalKey(key) || isEntryCode(key, map[key], besidePendingToken)
}

/** first_name and firstName alike. */
function inBothCases(names: string): string {
  return names.replaceAll('_', '_?')
}
