import { textOnly } from '../json/convert.ts'
import type { JsonObject } from '../json/JsonFields.ts'
import { ApiResponse, asObject } from './ApiResponse.ts'
import { shownServerText } from './errorWords.ts'
import { permissionText } from './permissionText.ts'
import type { Answered } from './ServerRequest.ts'

export type Read<T> = (json: unknown) => T

/** An answer in the server's usual form. Throws what `read` throws. */
export function parseApiResponse<T>(answer: Answered, read: Read<T> = (json) => json as T): ApiResponse<T> {
  const { status } = answer
  const body = asObject(answer.json) ?? {}
  if (status === 403) return denied(body)
  if (status === 409) {
    const message = shownServerText(textOnly(body.message) ?? 'Conflict', status)
    const code = textOnly(body.code)
    return new ApiResponse({ success: false, statusCode: status, message, code, body, data: readable(read, body) })
  }
  return status >= 200 && status <= 299 ? done(answer, read) : refused(status, body)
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
  if (!body) return ApiResponse.failure('Unexpected response format', statusCode)
  const payload = 'data' in body ? body.data : body
  const data = payload === null ? undefined : read(payload)
  return new ApiResponse({ success: true, statusCode, message: textOnly(body.message), data })
}

function refused<T>(statusCode: number, body: JsonObject): ApiResponse<T> {
  const said = textOnly(body.error) ?? textOnly(body.message)
  const lines = [said ? shownServerText(said, statusCode) : `Request failed with status ${statusCode}`]
  let errors = asObject(body.errors)
  if (Array.isArray(body.errors)) {
    const fields = body.errors.flatMap((entry) => {
      const { field, message } = asObject(entry) ?? {}
      return typeof field === 'string' && typeof message === 'string' ? [[field, message] as const] : []
    })
    errors = Object.fromEntries(fields)
    for (const [field, message] of fields) lines.push(`${field}: ${shownServerText(message, statusCode)}`)
  }
  const code = textOnly(body.code)
  return new ApiResponse<T>({ success: false, statusCode, message: lines.join('\n').trim(), errors, code, body })
}

function denied<T>(body: JsonObject): ApiResponse<T> {
  const raw = textOnly(body.error) ?? textOnly(body.message) ?? 'Permission denied'
  const [required, user, action] = [body.required_role, body.user_role, body.action].map(textOnly)
  const errors = {
    permission_denied: true,
    ...(required !== undefined && { required_role: required }),
    ...(user !== undefined && { user_role: user }),
    ...(action !== undefined && { action }),
    raw_error: raw,
  }
  const message = permissionText(raw, required, user)
  return new ApiResponse<T>({ success: false, statusCode: 403, message, errors, body })
}
