import type { ApiResponse } from './ApiResponse.ts'

/** For the few clients whose callers expect a failed call to be thrown. */
export class ApiException extends Error {
  override readonly name = 'ApiException'
  /** What has failed; `failureText` says it. */
  readonly answer: ApiResponse

  constructor(answer: ApiResponse) {
    super(answer.said ?? answer.reason)
    this.answer = answer
  }
}
