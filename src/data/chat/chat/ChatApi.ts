import { InApp } from '#core/InApp.ts'
import { textOnly } from '#core/json/convert.ts'
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { type Reason, reasonOf } from '#core/server/Reason.ts'
import type { Answered, ServerRequest, Unanswered } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'

/** `value` is there exactly when the call succeeded. */
export interface ChatApiResult<T> {
  readonly value?: T
  /** The answer's own; 0: no answer, so nobody knows whether it was done; 502: an answer that can't be read. */
  readonly status: number
  readonly code?: string
  /** The server's words for the user. */
  readonly said?: string
  /** Why there are none, unless the status tells it. */
  readonly reason?: Reason
  /** Without an answer: false when the server has certainly seen nothing of it. */
  readonly mayHaveArrived?: boolean
  /** How large an upload may be. */
  readonly limitKb?: number
}

export interface ChatCall extends Omit<ServerRequest, 'headSeconds' | 'bodySeconds'> {
  /** For the answer's beginning, and again for the rest; 20 unless said. */
  seconds?: number
  /** What a time-out is called. */
  timeoutCode?: string
}

/**
 * One call of the chat. What can be asked lies beside it, one file for each subject, as functions that take this:
 *
 * ```ts
 * const groups = await listGroups(app.get(ChatApi))
 * ```
 */
export class ChatApi extends InApp {
  private readonly server = this.app.get(ServerTransport)

  /** Never throws, and only status 200 is a success. `read` may throw at an answer that isn't as agreed. */
  async call<T>(call: ChatCall, read: (answer: JsonFields) => T): Promise<ChatApiResult<T>> {
    const { seconds = 20, timeoutCode, ...request } = call
    const reply = await this.server.send({ tenant: 'none', ...request, headSeconds: seconds, bodySeconds: seconds })
    if (!reply.answered) return noAnswer(reply, request.method !== 'GET', timeoutCode)
    // The token is old and could not be renewed just now. A session that has really ended gives no answer at all.
    if (reply.status === 401) return { status: 0, reason: 'tokenRefused' }
    if (reply.status !== 200) return errorFrom(reply)
    try {
      return { status: 200, value: read(new JsonFields(reply.json)) }
    } catch {
      return { status: 502, reason: 'unreadable' }
    }
  }
}

const noAnswer = (reply: Unanswered, isWrite: boolean, timeoutCode?: string): ChatApiResult<never> => ({
  status: 0,
  reason: reasonOf(reply, isWrite),
  mayHaveArrived: reply.mayHaveArrived,
  ...(timeoutCode && reply.reason === 'timeout' && { code: timeoutCode }),
})

/** Reads a refusal, of which the server knows several forms. */
function errorFrom({ status, json }: Answered): ChatApiResult<never> {
  const body: JsonObject = isJsonObject(json) ? json : {}
  const error: JsonObject = isJsonObject(body.error) ? body.error : { message: body.error }
  const code = textOnly(body.code) ?? textOnly(error.code)
  const said = textOnly(error.message_hi) ?? textOnly(error.message) ?? textOnly(error.error)
  const limit = body.limit_kb
  return {
    status,
    ...(code !== undefined && { code }),
    ...(said !== undefined && { said }),
    ...(typeof limit === 'number' && { limitKb: Math.trunc(limit) }),
  }
}

/** Whether to try again later: the server may not have seen it, or has no time just now. */
export const mayStillSucceed = ({ status }: ChatApiResult<unknown>): boolean =>
  status === 0 || status === 429 || status >= 500
