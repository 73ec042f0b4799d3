import { asWhole } from '#core/json/convert.ts'
import type { EvidenceError } from '#data/papers/evidence/EvidenceResult.ts'
import type { CommitResult } from '#data/papers/evidence/evidenceRecords.ts'

/** How far the photo of a slip has come on its way into the server's sealed store. */
export type ParchaHaalat =
  ParchaChalRaha | ParchaSurakshitDarjBaki | ParchaDarj | ParchaDedup | ParchaHashBemel | ParchaKadam1Gira

export interface ParchaChalRaha {
  readonly kind: 'chalRaha'
  readonly percent: number
}
/** The server holds it safely, and hasn't recorded it yet. */
export interface ParchaSurakshitDarjBaki {
  readonly kind: 'surakshitDarjBaki'
}
export interface ParchaDarj {
  readonly kind: 'darj'
  readonly result: CommitResult
}
/** The server had it already. */
export interface ParchaDedup {
  readonly kind: 'dedup'
  readonly error: EvidenceError
}
/** Something else has arrived than was sent. */
export interface ParchaHashBemel {
  readonly kind: 'hashBemel'
  readonly attempt: number
  readonly maxAttempts: number
  readonly error: EvidenceError
}
/** It can be sent again. */
export interface ParchaKadam1Gira {
  readonly kind: 'kadam1Gira'
  readonly error: EvidenceError
}

export const chalRaha = (percent: number): ParchaChalRaha => ({ kind: 'chalRaha', percent })

/** What an answer makes of it. */
export function haalatFor({ result, error }: { result?: CommitResult; error?: EvidenceError }): ParchaHaalat {
  if (error) return haalatOfError(error)
  if (!result) return chalRaha(0)
  return result.state === 'recorded' ? { kind: 'darj', result } : { kind: 'surakshitDarjBaki' }
}

function haalatOfError(error: EvidenceError): ParchaHaalat {
  if (error.code === 'evidDedup') return { kind: 'dedup', error }
  if (error.code !== 'evidHashMismatch') return { kind: 'kadam1Gira', error }
  const { attempt, max_attempts } = error.details
  return { kind: 'hashBemel', attempt: asWhole(attempt) ?? 1, maxAttempts: asWhole(max_attempts) ?? 3, error }
}
