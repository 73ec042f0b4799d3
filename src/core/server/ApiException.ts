import type { ApiResponse } from './ApiResponse.ts'
import { friendlyUserError } from './errorWords.ts'

/** For the few clients whose callers expect a failed call to be thrown. */
export class ApiException extends Error {
  readonly statusCode?: number
  /** What is wrong with each field, by its name. */
  readonly errors?: Readonly<Record<string, string>>
  /** The server's own word for the failure. */
  readonly code?: string
  /** false: the call has certainly not reached the server. */
  readonly mayHaveArrived: boolean
  /** What has failed; `failureText` says it. Missing when no call was made. */
  readonly answer?: ApiResponse

  constructor(
    message: string,
    statusCode?: number,
    more: Partial<Pick<ApiException, 'errors' | 'code' | 'mayHaveArrived' | 'answer'>> = {},
  ) {
    super(message)
    this.name = 'ApiException'
    this.statusCode = statusCode
    this.errors = more.errors
    this.code = more.code
    this.mayHaveArrived = more.mayHaveArrived ?? true
    this.answer = more.answer
  }

  static network(detail: string): ApiException {
    return new ApiException(`Network error: ${detail}`)
  }

  get userMessage(): string {
    const errors = Object.entries(this.errors ?? {})
    if (!errors.length) return friendlyUserError(this.message)
    return errors.map(([key, text]) => `${fieldLabel(key)}: ${text}`).join('\n')
  }

  override toString(): string {
    return this.userMessage
  }
}

/** "shop_id" reads "Shop Id". */
const fieldLabel = (key: string) =>
  key
    .split('_')
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase())
    .join(' ')
