import { ApiResponse, asObject } from './ApiResponse.ts'
import type { ErrorWords } from './errorWords.ts'
import { failureOf } from './failureOf.ts'
import type { ReadAnswer } from './parseApiResponse.ts'
import type { ServerRequest } from './ServerRequest.ts'
import type { ServerTransport } from './ServerTransport.ts'

interface ServiceAnswer<T> {
  /** 200 unless said. */
  success?: readonly number[]
  read: ReadAnswer<T>
  /** Reads the whole answer, not its "data". */
  whole?: boolean
  /** Picks the server's own words; its "error", else its "message", unless said. */
  words?: ErrorWords
}

/** A call of the many services that read the answer by rules of their own. Token and tenant are needed; never rejects. */
export async function serviceCall<T>(
  server: ServerTransport,
  request: ServerRequest,
  { success = [200], read, whole, words }: ServiceAnswer<T>,
): Promise<ApiResponse<T>> {
  const reply = await server.send({ tenant: 'needed', ...request })
  if (!reply.answered || !success.includes(reply.status)) {
    return failureOf<T>(reply, { isRead: request.method === 'GET', words })
  }
  const { status: statusCode, json } = reply
  const body = asObject(json) ?? {}
  try {
    const data = read(!whole && 'data' in body ? body.data : json)
    return new ApiResponse<T>({ success: true, statusCode, data })
  } catch (error) {
    return new ApiResponse<T>({ success: false, statusCode, reason: 'unreadable', error: String(error), body })
  }
}
