import type { DeviceLimitError } from './authRecords.ts'

/** The user is signed in on as many phones as he may be. */
export class DeviceLimitException extends Error {
  override readonly name = 'DeviceLimitException'
  readonly limit: DeviceLimitError

  constructor(limit: DeviceLimitError) {
    super(limit.error)
    this.limit = limit
  }
}
