import { ApiResponse, asObject } from './ApiResponse.ts'
import { type ErrorWords, errorOrMessage, shownServerText } from './errorWords.ts'
import { failureOf } from './failureOf.ts'
import type { Read } from './parseApiResponse.ts'
import type { Answered, ServerRequest } from './ServerRequest.ts'
import type { ServerTransport } from './ServerTransport.ts'

export interface ServiceAnswer<T> {
  /** 200 unless said. */
  success?: readonly number[]
  read: Read<T>
  /** Reads the whole answer, not its "data". */
  whole?: boolean
  /**
   * On their way out, with `message`: what the user reads when the server refuses without giving a reason, and what
   * stands before what went wrong when there is no answer. A function makes the whole message by itself, also from an
   * answer that is no JSON: then `failureText` says it as it is.
   */
  refused?: string | ((reply: Answered) => string)
  broken?: string
  /** Picks the server's own words; its "error", else its "message", unless said. */
  words?: ErrorWords
}

/** A call of the many services that have texts of their own. Token and tenant are needed; never rejects. */
export async function serviceCall<T>(
  server: ServerTransport,
  request: ServerRequest,
  { success = [200], read, whole, refused = '', broken = '', words = errorOrMessage }: ServiceAnswer<T>,
): Promise<ApiResponse<T>> {
  const reply = await server.send({ tenant: 'needed', ...request })
  const failure = () => failureOf<T>(reply, { isRead: request.method === 'GET', words })
  if (!reply.answered) {
    const isUnknown = reply.reason === 'signedOut' || reply.reason === 'noTenant'
    return new ApiResponse<T>({ ...failure(), message: isUnknown ? reply.detail : broken + reply.detail })
  }
  const { status: statusCode, json } = reply
  const body = asObject(json) ?? {}
  if (!success.includes(statusCode)) {
    if (typeof refused === 'function') {
      return new ApiResponse<T>({ success: false, statusCode, message: refused(reply), body })
    }
    const said = words(body, statusCode)
    return new ApiResponse<T>({ ...failure(), message: said ? shownServerText(said, statusCode) : refused })
  }
  try {
    const data = read(!whole && 'data' in body ? body.data : json)
    return new ApiResponse<T>({ success: true, statusCode, data })
  } catch (error) {
    const message = broken + shownServerText(String(error), 0)
    return new ApiResponse<T>({ success: false, statusCode, reason: 'unreadable', error: String(error), message, body })
  }
}
