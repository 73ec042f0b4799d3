/*
 * Gives every answer about evidence one shape: a value or an error, told apart by ok, with the
 * server's time beside either. An error is built in one of two ways, from the fields of a body
 * that explains itself or from a bare HTTP status. The server's words are the keys of
 * evidenceCodes and the app's codes are its values, so the rest of the app compares values and
 * does not see the wire spelling.
 */
import type { JsonFields, JsonObject } from '#core/json/JsonFields.ts'

/** What can be wrong, by the server's word for it. */
export const evidenceCodes = {
  OFFLINE: 'offline',
  SERVER_UNAVAILABLE: 'serverUnavailable',
  TOKEN_EXPIRED: 'tokenExpired',
  ROLE_FORBIDDEN: 'roleForbidden',
  EVID_DEDUP: 'evidDedup',
  EVID_HASH_MISMATCH: 'evidHashMismatch',
  SOD_SELF_APPROVE: 'sodSelfApprove',
  LANE_RED_NO_CHAT_APPROVAL: 'laneRedNoChatApproval',
  UNDO_WINDOW_EXPIRED: 'undoWindowExpired',
  DECISION_CONSUMED: 'decisionConsumed',
  BUNDLE_MISMATCH: 'bundleMismatch',
  NIGHT_QUIET_HOURS: 'nightQuietHours',
  UNKNOWN: 'anjaan',
} as const
export type EvidenceErrorCode = (typeof evidenceCodes)[keyof typeof evidenceCodes]

const severities = ['info', 'warn', 'error', 'alarm'] as const
export type EvidenceSeverity = (typeof severities)[number]

export interface EvidenceError {
  readonly code: EvidenceErrorCode
  readonly severity: EvidenceSeverity
  readonly httpStatus?: number | undefined
  readonly trace?: string | undefined
  /** The server's words for the user. */
  readonly messageHi?: string | undefined
  /**
   * Kept as the server sent it, keys in snake case and values unchecked, so whoever takes a value
   * out must test its type first.
   */
  readonly details: JsonObject
}

/** When the server answered, and how far the phone's clock is from its own. */
export interface ServerEnvelope {
  readonly serverTime: Date
  readonly clockSkewSec: number
}

export interface EvidenceOk<T> {
  readonly ok: true
  readonly value: T
  readonly envelope: ServerEnvelope
}
export interface EvidenceErr {
  readonly ok: false
  readonly error: EvidenceError
  readonly envelope: ServerEnvelope
}
export type EvidenceResult<T> = EvidenceOk<T> | EvidenceErr

/**
 * Codes left out here, such as roleForbidden, end as 'error' in readEvidenceError.
 */
const SEVERITY: Partial<Record<EvidenceErrorCode, EvidenceSeverity>> = {
  evidDedup: 'info',
  undoWindowExpired: 'info',
  offline: 'warn',
  serverUnavailable: 'warn',
  tokenExpired: 'warn',
  nightQuietHours: 'warn',
  bundleMismatch: 'alarm',
}

export function readEvidenceError(error: JsonFields, status: number): EvidenceError {
  const word = error.text('code') ?? ''
  // Object.hasOwn looks at own keys, so a word like 'toString' is not taken for a code. A word
  // newer than the app, say 'NEW', becomes 'anjaan'.
  const code = Object.hasOwn(evidenceCodes, word) ? evidenceCodes[word as keyof typeof evidenceCodes] : 'anjaan'
  const said = error.text('severity')
  // A severity the server names wins if it is one of the four, then the table by code, then
  // 'error'. BUNDLE_MISMATCH sent with 'warn' thus stays 'warn' and does not become 'alarm'.
  return {
    code,
    severity: severities.find((severity) => severity === said) ?? SEVERITY[code] ?? 'error',
    httpStatus: error.wholeNumber('http') ?? status,
    trace: error.text('trace'),
    messageHi: error.text('message_hi'),
    details: error.object('details', ({ json }) => json) ?? {},
  }
}

/** For an answer that says nothing of its own. */
export const errorOfStatus = (status: number): EvidenceError => ({
  code:
    status === 401 ? 'tokenExpired' : status === 403 ? 'roleForbidden' : status < 500 ? 'anjaan' : 'serverUnavailable',
  severity: 'warn',
  httpStatus: status,
  details: {},
})
