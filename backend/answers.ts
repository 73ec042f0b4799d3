import type { Context } from 'hono'
import { exactPaise } from '#core/money/rupees.ts'

type Body = Record<string, unknown>

/** Thrown anywhere in a call or while a socket opens, it becomes the answer. */
export class Refusal extends Error {
  readonly status: number
  readonly body: Body

  constructor(status: number, body: Body) {
    super(`${status} ${JSON.stringify(body)}`)
    this.status = status
    this.body = body
  }
}

/** `why` is the text under `error`, or the whole body. */
export function refuse(status: number, why: string | Body): never {
  throw new Refusal(status, typeof why === 'string' ? { error: why } : why)
}

/** The envelope of a successful answer. */
export const done = (data: unknown, message?: string, status = 200): Response =>
  Response.json({ data, ...(message === undefined ? {} : { message }) }, { status })

/** Refuses everybody whose role isn't among these. The first one named is the role that the answer asks for. */
export function mayOnly(person: { role: string }, roles: readonly [string, ...string[]], action: string): void {
  if (roles.includes(person.role)) return
  refuse(403, { error: 'Permission denied', required_role: roles[0], user_role: person.role, action })
}

const MOST_RUPEES = 9_999_999_999.99

/** A number of whole paise. A text is none, whatever it says. */
export const isRupees = (value: unknown, least = 0.01): value is number =>
  exactPaise(value) !== undefined && Number(value) >= least && Number(value) <= MOST_RUPEES

/** The JSON object that was sent. */
export async function fieldsOf(c: Context): Promise<Body> {
  const body: unknown = await c.req.json().catch(() => undefined)
  if (typeof body !== 'object' || body === null || Array.isArray(body)) refuse(400, 'The body is no JSON object')
  return body as Body
}

/** A text among the fields, trimmed; '' when there is none. */
export const textOf = (fields: Body, key: string): string => {
  const value = fields[key]
  return typeof value === 'string' ? value.trim() : ''
}
