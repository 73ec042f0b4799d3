import { ApiResponse } from '../server/ApiResponse.ts'
import { isRefusal } from '../server/isRefusal.ts'

/**
 * A form's change of a record, without undoing what a colleague has changed since the form was opened: fields that
 * still hold what they held then (`seen`) are sent as the server has them `now`.
 */
export const uponNow = <Form extends object>(sent: Form, seen: Form, now: Form): Form => ({
  ...sent,
  ...Object.fromEntries(
    (Object.keys(sent) as (keyof Form)[]).filter((key) => sent[key] === seen[key]).map((key) => [key, now[key]]),
  ),
})

/**
 * The answer when a record couldn't be read right before its change. If the server refused (the record is gone, or
 * isn't the user's), it must not read like a lost line: hence `mayHaveArrived`.
 */
export const notReadFirst = (answer: ApiResponse): ApiResponse =>
  new ApiResponse({ ...answer, success: false, mayHaveArrived: isRefusal(answer.statusCode) })
