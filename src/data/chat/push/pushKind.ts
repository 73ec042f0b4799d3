type Data = Readonly<Record<string, unknown>>
type PushKind = 'standard' | 'alert' | 'critical' | 'silent'

const BY_PRIORITY: Readonly<Record<string, PushKind>> = {
  critical: 'critical',
  urgent: 'critical',
  high: 'alert',
  low: 'silent',
  background: 'silent',
}
const BY_TYPE: Readonly<Record<string, PushKind>> = {
  critical: 'critical',
  urgent: 'critical',
  error: 'critical',
  alert: 'alert',
  warning: 'alert',
  order: 'alert',
  stock: 'alert',
}
const CALLS = ['incoming_call', 'missed_call', 'answered_elsewhere', 'cancel', 'call_cancelled']

const word = (value: unknown) => String(value).toLowerCase()

/** How much a notification has to be noticed. What the sender says of it comes before what it is about. */
export function pushKind({ silent, priority, type }: Data): PushKind {
  if (word(silent) === 'true') return 'silent'
  return BY_PRIORITY[word(priority)] ?? BY_TYPE[word(type)] ?? 'standard'
}

/** Such a message rings or stops ringing; it is no notification. */
export const isCallPush = ({ kind }: Data): boolean => CALLS.includes(String(kind))

export const isChatPush = ({ type }: Data): boolean => type === 'chat_message' || type === 'chat'

/** Somebody asks for cash, has given it, or has taken it to the bank. */
export const isCashPush = ({ type }: Data): boolean => /^(cash|deposit)_/.test(String(type))
