/*
 * Turns an answered call into an `ApiResponse` by its status. A 2xx goes through `read`, whose
 * errors reach the caller; other statuses become failures that carry the body and a reason or the
 * server's words. A 409 may bring data as well, and there an error in `read` is swallowed.
 */
import { textOnly } from '../json/convert.ts'
import type { JsonObject } from '../json/JsonFields.ts'
import { ApiResponse, asObject } from './ApiResponse.ts'
import { errorOrMessage, messageOrError, refusalOf } from './errorWords.ts'
import type { Answered } from './ServerRequest.ts'

export type ReadAnswer<T> = (json: unknown) => T

/** An answer in the server's usual form. Throws what `read` throws. */
export function parseApiResponse<T>(answer: Answered, read: ReadAnswer<T> = (json) => json as T): ApiResponse<T> {
  const { status: statusCode, json } = answer
  if (statusCode >= 200 && statusCode <= 299) return done(answer, read)
  const body = asObject(json) ?? {}
  const failure = { success: false, statusCode, code: textOnly(body.code), body }
  if (statusCode === 403) return new ApiResponse<T>({ ...failure, reason: 'denied', errors: deniedErrors(body) })
  if (statusCode !== 409) return new ApiResponse<T>({ ...failure, ...refused(statusCode, body) })
  // A 409 prefers "message" to "error", the other way round from the other refusals. `read` then
  // gets the whole body, not its "data".
  const why = refusalOf(409, body, [messageOrError(body)])
  return new ApiResponse({ ...failure, ...why, data: readable(read, body) })
}

/**
 * Only few 409 answers hold the record that `read` expects. The others must stay a clear refusal, not become a fault.
 */
function readable<T>(read: ReadAnswer<T>, body: JsonObject): T | undefined {
  try {
    return read(body)
  } catch {
    return undefined
  }
}

function done<T>(answer: Answered, read: ReadAnswer<T>): ApiResponse<T> {
  const { status: statusCode, json } = answer
  const success = true
  // With nothing to read, `read` isn't called, so a success may come without data and callers must
  // allow for that.
  if (statusCode === 204 || json === null || json === '' || answer.bytes.length === 0) {
    return new ApiResponse<T>({ success, statusCode })
  }
  if (Array.isArray(json)) return new ApiResponse({ success, statusCode, data: read(json) })
  const body = asObject(json)
  if (!body) return new ApiResponse<T>({ success: false, statusCode, reason: 'unreadable' })
  // { data: [1] } reads [1], { id: 5 } reads the whole object, and { data: null } is a success
  // without data.
  const payload = 'data' in body ? body.data : body
  return new ApiResponse({ success, statusCode, data: payload === null ? undefined : read(payload) })
}

function refused(status: number, body: JsonObject) {
  const isList = Array.isArray(body.errors)
  // Entries without both texts are dropped. [{ field: 'phone', message: 'is taken' }] gives the
  // words "phone: is taken" and the errors { phone: 'is taken' }. If a field comes twice, the
  // words hold both messages but the errors only the last.
  const fields = (isList ? (body.errors as unknown[]) : []).flatMap((entry) => {
    const { field, message } = asObject(entry) ?? {}
    return typeof field === 'string' && typeof message === 'string' ? [[field, message] as const] : []
  })
  const ofFields = fields.map(([field, message]) => `${field}: ${message}`)
  return {
    ...refusalOf(status, body, [errorOrMessage(body), ...ofFields]),
    errors: isList ? Object.fromEntries(fields) : asObject(body.errors),
  }
}

function deniedErrors(body: JsonObject): JsonObject {
  const [required, user, action] = [body.required_role, body.user_role, body.action].map(textOnly)
  const said = errorOrMessage(body)
  return {
    permission_denied: true,
    ...(required !== undefined && { required_role: required }),
    ...(user !== undefined && { user_role: user }),
    ...(action !== undefined && { action }),
    ...(said !== undefined && { raw_error: said }),
  }
}
