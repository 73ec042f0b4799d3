import { textOnly } from '../json/convert.ts'
import type { JsonObject } from '../json/JsonFields.ts'
import { ApiResponse, asObject } from './ApiResponse.ts'
import { errorOrMessage, messageOrError, refusalOf, shownServerText } from './errorWords.ts'
import { permissionText } from './permissionText.ts'
import type { Answered } from './ServerRequest.ts'

export type Read<T> = (json: unknown) => T

/** An answer in the server's usual form. Throws what `read` throws. */
export function parseApiResponse<T>(answer: Answered, read: Read<T> = (json) => json as T): ApiResponse<T> {
  const { status: statusCode, json } = answer
  if (statusCode >= 200 && statusCode <= 299) return done(answer, read)
  const body = asObject(json) ?? {}
  const failure = { success: false, statusCode, code: textOnly(body.code), body }
  if (statusCode === 403) return new ApiResponse<T>({ ...failure, ...denied(body) })
  if (statusCode !== 409) return new ApiResponse<T>({ ...failure, ...refused(statusCode, body) })
  const said = messageOrError(body, statusCode)
  const message = shownServerText(said ?? 'Conflict', statusCode)
  return new ApiResponse({ ...failure, ...refusalOf(409, body, [said]), message, data: readable(read, body) })
}

/**
 * Only few 409 answers hold the record that `read` expects. The others must stay a clear refusal, not become a fault.
 */
function readable<T>(read: Read<T>, body: JsonObject): T | undefined {
  try {
    return read(body)
  } catch {
    return undefined
  }
}

function done<T>(answer: Answered, read: Read<T>): ApiResponse<T> {
  const { status: statusCode, json } = answer
  if (statusCode === 204 || json === null || json === '' || answer.bytes.length === 0) {
    return new ApiResponse<T>({ success: true, statusCode, message: 'Request completed successfully' })
  }
  if (Array.isArray(json)) return new ApiResponse({ success: true, statusCode, data: read(json) })
  const body = asObject(json)
  if (!body) {
    const message = 'Unexpected response format'
    return new ApiResponse<T>({ success: false, statusCode, reason: 'unreadable', message })
  }
  const payload = 'data' in body ? body.data : body
  const data = payload === null ? undefined : read(payload)
  return new ApiResponse({ success: true, statusCode, message: textOnly(body.message), data })
}

function refused(status: number, body: JsonObject) {
  const said = errorOrMessage(body, status)
  const isList = Array.isArray(body.errors)
  const fields = (isList ? (body.errors as unknown[]) : []).flatMap((entry) => {
    const { field, message } = asObject(entry) ?? {}
    return typeof field === 'string' && typeof message === 'string' ? [[field, message] as const] : []
  })
  const ofFields = fields.map(([field, message]) => `${field}: ${message}`)
  const lines = [said ?? `Request failed with status ${status}`, ...ofFields].map((line) =>
    shownServerText(line, status),
  )
  return {
    ...refusalOf(status, body, [said, ...ofFields]),
    message: lines.join('\n').trim(),
    errors: isList ? Object.fromEntries(fields) : asObject(body.errors),
  }
}

function denied(body: JsonObject) {
  const raw = errorOrMessage(body, 403) ?? 'Permission denied'
  const [required, user, action] = [body.required_role, body.user_role, body.action].map(textOnly)
  const errors = {
    permission_denied: true,
    ...(required !== undefined && { required_role: required }),
    ...(user !== undefined && { user_role: user }),
    ...(action !== undefined && { action }),
    raw_error: raw,
  }
  return { reason: 'denied' as const, message: permissionText(raw, required, user), errors }
}
