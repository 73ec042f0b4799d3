/*
 * Turns the server's JSON about people and past calls into plain records, and tells from such a
 * record which side of the call the user was on. The record types are derived from the reading
 * functions, so a field added there is in the type too. Both `peerOf` and `callDirection` rest on
 * `isOutgoing`, and so agree on who called.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'

/** Somebody whom the user may call. */
export type DirectoryUser = Readonly<ReturnType<typeof readDirectoryUser>>

/**
 * `canReceive` is true unless the server says false outright, so a person without that field can
 * be called.
 */
export const readDirectoryUser = (user: JsonFields) => ({
  id: user.anyText('id') ?? '',
  name: user.anyText('name') ?? '',
  role: user.anyText('role') ?? '',
  username: user.anyText('username'),
  businessName: user.anyText('business_name'),
  /** false: he takes no calls. */
  canReceive: user.value('can_receive') !== false,
  /** Has the app open. */
  online: user.isTrue('online'),
  hasDevice: user.isTrue('has_device'),
  /** false: his phone won't ring now. */
  reachable: user.isTrue('reachable'),
})

export type CallHistoryEntry = Readonly<ReturnType<typeof readCallHistoryEntry>>

export const readCallHistoryEntry = (call: JsonFields) => ({
  id: call.anyText('id') ?? '',
  callerId: call.anyText('caller_id') ?? '',
  callerName: call.anyText('caller_name') ?? '',
  calleeId: call.anyText('callee_id') ?? '',
  calleeName: call.anyText('callee_name') ?? '',
  type: call.anyText('type') ?? 'internal',
  status: call.anyText('status') ?? '',
  startedAt: call.anyDateTime('started_at'),
  answeredAt: call.anyDateTime('answered_at'),
  endedAt: call.anyDateTime('ended_at'),
  endReason: call.anyText('end_reason'),
})

export type CallHistoryPage = Readonly<ReturnType<typeof readCallHistoryPage>>

export const readCallHistoryPage = (page: JsonFields) => {
  const calls = page.list('calls', readCallHistoryEntry, 'skip')
  // Without a total the raw list is counted, and not `calls`, so entries left out while reading
  // still count.
  const listed = page.value('calls')
  return { calls, total: page.anyWhole('total') ?? (Array.isArray(listed) ? listed.length : 0) }
}

export interface Peer {
  readonly id: string
  readonly name: string
}

/** The other one of a call, for the user with this id. */
export const peerOf = (call: CallHistoryEntry, myId: string | undefined): Peer =>
  isOutgoing(call, myId) ? { id: call.calleeId, name: call.calleeName } : { id: call.callerId, name: call.callerName }

/**
 * An empty id is nobody's: compared as it is, it would match a record without a caller, whose
 * `callerId` is "" too.
 */
export const isOutgoing = ({ callerId }: CallHistoryEntry, myId: string | undefined): boolean =>
  Boolean(myId) && callerId === myId

export type V2CallDirection = 'outgoing' | 'missed' | 'incoming'

/**
 * The user's own calls come first, so one that nobody took is still outgoing. A call from someone
 * else with status "busy" and no `answeredAt` is missed; with "declined" it is incoming.
 */
export function callDirection(call: CallHistoryEntry, myId: string | undefined): V2CallDirection {
  if (isOutgoing(call, myId)) return 'outgoing'
  return !call.answeredAt && ['missed', 'canceled', 'busy'].includes(call.status) ? 'missed' : 'incoming'
}
