import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import type { IncomingCall } from './CallService.ts'

export interface CallWords {
  readonly accept: string
  readonly decline: string
  readonly incomingCall: string
  readonly missedCall: string
}

export interface TappedCall {
  readonly data: JsonObject
  /** Else its notification was only opened, and it goes on ringing. */
  readonly isAccepted: boolean
  /** When it began to ring here. */
  readonly at: number
}

/** From a push or from the live line, which call its kind by different names. */
export function readIncomingCall(data: JsonObject, typeKey: 'type' | 'call_type'): IncomingCall {
  const fields = new JsonFields(data)
  return {
    callId: fields.anyText('call_id') ?? '',
    callerName: fields.nonEmptyText('caller_name') ?? '',
    callerId: fields.nonEmptyText('caller_id'),
    roomToken: fields.nonEmptyText('room_token'),
    wsUrl: fields.nonEmptyText('ws_url'),
    type: fields.nonEmptyText(typeKey) ?? 'internal',
  }
}
