import { isJsonObject, type JsonObject } from '../json/JsonFields.ts'
import type { Reason } from './Reason.ts'

interface ApiResponseFields<T> {
  /** The call produced usable data. */
  readonly success: boolean
  /** The server's own words, shown as they are. A sentence of ours never stands here: it would stay English. */
  readonly said?: string
  /** Why it has failed, when the server has no words for the user. */
  readonly reason?: Reason
  /** Why an answer can't be read, for the log. */
  readonly error?: string
  readonly data?: T
  /** Field errors, or what is known of the failure: "dio_type", "server_body", "permission_denied" … */
  readonly errors?: JsonObject
  /** Missing when no answer came. */
  readonly statusCode?: number
  readonly code?: string
  /** The raw error body of a failed call. */
  readonly body?: JsonObject
  /** false: the call has certainly not reached the server. Any other failed write may be saved all the same. */
  readonly mayHaveArrived?: boolean
}

/** The code of a server that sends no codes by SMS. */
export const SMS_OFF = 'backend_sms_off'

/** How a call to the server ended. Server calls answer this and never throw. */
export class ApiResponse<T = unknown> implements ApiResponseFields<T> {
  readonly success: boolean
  readonly said?: string
  readonly reason?: Reason
  readonly error?: string
  readonly data?: T
  readonly errors?: JsonObject
  readonly statusCode?: number
  readonly code?: string
  readonly body?: JsonObject
  readonly mayHaveArrived: boolean

  constructor(fields: ApiResponseFields<T>) {
    this.success = fields.success
    this.said = fields.said
    this.reason = fields.reason
    this.error = fields.error
    this.data = fields.data
    this.errors = fields.errors
    this.statusCode = fields.statusCode
    this.code = fields.code
    this.body = fields.body
    this.mayHaveArrived = fields.mayHaveArrived ?? true
  }

  static done<T = undefined>(data?: T): ApiResponse<T> {
    return new ApiResponse<T>({ success: true, statusCode: 200, ...(data !== undefined && { data }) })
  }

  /** The answer for a call that has certainly not reached the server. */
  static notSent<T = never>(code?: string): ApiResponse<T> {
    return new ApiResponse<T>({ success: false, code, mayHaveArrived: false })
  }

  get isBackendSmsOff(): boolean {
    if (this.statusCode === 501 || this.code === SMS_OFF || this.said?.includes(SMS_OFF)) return true
    const body = asObject(this.errors?.server_body) ?? {}
    return ['code', 'error', 'error_code'].some((key) => body[key] === SMS_OFF || asObject(body[key])?.code === SMS_OFF)
  }
}

export const asObject = (json: unknown): JsonObject | undefined => (isJsonObject(json) ? json : undefined)
