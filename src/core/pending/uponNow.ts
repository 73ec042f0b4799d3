import { ApiResponse } from '../server/ApiResponse.ts'
import { isRefusal } from '../server/isRefusal.ts'

/**
 * What a form changes of a record that a colleague may have changed since the form was opened: where it holds what it
 * began with, his newer value goes out in place of it.
 */
export const uponNow = <Form extends object>(sent: Form, seen: Form, now: Form): Form => ({
  ...sent,
  ...Object.fromEntries(
    (Object.keys(sent) as (keyof Form)[]).filter((key) => sent[key] === seen[key]).map((key) => [key, now[key]]),
  ),
})

/** The record couldn't be read before it was to be changed. That it is gone, or not his, is no fault of the line. */
export const notReadFirst = ({ statusCode, message, code }: ApiResponse): ApiResponse =>
  new ApiResponse({ success: false, statusCode, message, code, mayHaveArrived: isRefusal(statusCode) })
