/*
 * Turns a reply into a failed `ApiResponse`: without an answer the reason comes from the line and
 * from whether it was a read, else from the status and the server's words.
 */
import { textOnly } from '../json/convert.ts'
import { ApiResponse, asObject } from './ApiResponse.ts'
import { type ErrorWords, errorOrMessage, refusalOf } from './errorWords.ts'
import { reasonOf } from './Reason.ts'
import type { ServerReply } from './ServerRequest.ts'

/** What has become of a call that wasn't taken, for whoever asks `ServerTransport` himself. */
export function failureOf<T = never>(
  reply: ServerReply,
  { isRead, words = errorOrMessage }: { isRead?: boolean; words?: ErrorWords } = {},
): ApiResponse<T> {
  if (!reply.answered) {
    return new ApiResponse<T>({
      success: false,
      reason: reasonOf(reply, !isRead),
      mayHaveArrived: reply.mayHaveArrived,
    })
  }
  const { status: statusCode, json } = reply
  // Without an object the status decides: a 403 with no body still becomes 'denied'.
  const body = asObject(json) ?? {}
  const why = refusalOf(statusCode, body, [words(body)])
  return new ApiResponse<T>({ success: false, statusCode, code: textOnly(body.code), body, ...why })
}
