import type { ApiResponse } from '#core/server/ApiResponse.ts'
import type { Reason } from '#core/server/Reason.ts'
import type { Bhasha } from '../Bhasha.ts'
import { deniedText } from './deniedText.ts'
import { failureTexts } from './texts/index.ts'

type Failure = Partial<Pick<ApiResponse, 'said' | 'reason' | 'statusCode' | 'body'>>

/** What the page says tells more than these. */
const VAGUE: readonly (Reason | undefined)[] = [
  'stopped',
  'sessionChanged',
  'conflict',
  'refused',
  'unreadable',
  undefined,
]

const BY_STATUS = {
  400: 'wrongInput',
  401: 'logInAgain',
  403: 'notAllowed',
  404: 'notAvailable',
  408: 'timedOut',
  413: 'photosTooLarge',
  429: 'tooMany',
  500: 'unavailable',
  502: 'maintenance',
  503: 'maintenance',
  504: 'tookLong',
} as const

/**
 * Why a call has failed, for the reader: the server's own words, else why there are none, in his language. `failed` is
 * what the page says when nobody knows why.
 */
export function failureText(bhasha: Bhasha, failure: Failure = {}, failed?: string): string {
  const { said, reason } = failure
  if (said) return said
  if (failed && VAGUE.includes(reason)) return failed
  return reasonText(bhasha, failure)
}

function reasonText(bhasha: Bhasha, { reason, statusCode = 0, body = {} }: Failure): string {
  const t = bhasha.of(failureTexts)
  switch (reason) {
    case 'denied':
      return deniedText(bhasha, body)
    case 'signedOut':
    case 'noTenant':
    case 'tokenRefused':
      return t.logInAgain
    case 'sessionChanged':
      return t.stopped
    case 'refused':
    case 'hidden':
    case undefined:
      return t[BY_STATUS[statusCode as keyof typeof BY_STATUS] ?? 'other']
    default:
      return t[reason]
  }
}
