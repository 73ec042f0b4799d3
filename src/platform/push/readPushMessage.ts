/*
 * Picks a PushMessage out of JSON of any shape: a title or body that isn't a string is left out, a
 * missing id becomes "".
 */
import type { PushMessage } from './Push.ts'

type Fields = Readonly<Record<string, unknown>>

/** As the push service hands it to the phone. */
export function readPushMessage(json: unknown): PushMessage {
  const { fcmMessageId, notification, data } = fieldsOf(json)
  const { title, body } = fieldsOf(notification)
  return {
    id: typeof fcmMessageId === 'string' ? fcmMessageId : '',
    ...(typeof title === 'string' && { title }),
    ...(typeof body === 'string' && { body }),
    data: fieldsOf(data),
  }
}

/**
 * null is an "object" for typeof too, and taking fields out of it would throw.
 */
const fieldsOf = (value: unknown): Fields => (typeof value === 'object' && value !== null ? (value as Fields) : {})
