import type { App } from '#core/App.ts'
import type { EvidenceError, EvidenceResult } from '#data/papers/evidence/EvidenceResult.ts'
import { evidenceErrorText, wireCode } from '#data/papers/evidence/evidenceErrorText.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { evidenceTexts } from './texts/index.ts'

const UNREADABLE: EvidenceError = { code: 'anjaan', severity: 'error', details: {} }
const KNOWN = {
  offline: { reason: 'offline' },
  serverUnavailable: { statusCode: 500 },
  tokenExpired: { reason: 'tokenRefused' },
} as const

/** The sealed records' server speaks Hindi alone. */
export const readsHindi = (app: App): boolean => app.get(Bhasha).language.startsWith('hi')

/** Why a file for the inspector couldn't be had; '' when it could. An unknown fault has words only `at` the start. */
export function exportTrouble(app: App, result: EvidenceResult<unknown> | undefined, at?: 'start'): string {
  if (result?.ok) return ''
  const error = result?.error ?? UNREADABLE
  // The Hindi words for these promise that a slip goes by itself. A file for the inspector doesn't.
  const known = KNOWN[error.code as keyof typeof KNOWN]
  const bhasha = app.get(Bhasha)
  const said = known ? failureText(bhasha, known) : readsHindi(app) ? evidenceErrorText(error) : undefined
  return said ?? (at ? bhasha.of(evidenceTexts).notStarted(wireCode(error)) : '')
}
