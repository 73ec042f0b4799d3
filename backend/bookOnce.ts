import type { MiddlewareHandler } from 'hono'
import { textOf } from './answers.ts'

/** It compares the whole payment, and knows those that were taken back. */
const KNOWS_BY_ITSELF = '/api/finance/vendors/transactions'

/** Answers a repeated write as the first one, which it knows by its `client_request_id`. */
export function bookOnce(): MiddlewareHandler {
  const answers = new Map<string, Promise<Response | undefined>>()
  return async (c, next) => {
    const isForm = c.req.header('Content-Type')?.startsWith('multipart/')
    const fields: unknown = !isForm && c.req.path !== KNOWS_BY_ITSELF && (await c.req.json().catch(() => undefined))
    const id = textOf((fields || {}) as Record<string, unknown>, 'client_request_id')
    if (!id) return next()
    const earlier = answers.get(id)
    const booked = earlier && (await earlier)
    if (booked) return booked.clone()
    const { promise, resolve } = Promise.withResolvers<Response | undefined>()
    answers.set(id, promise)
    await next()
    // What was refused may be tried anew.
    if (!c.res.ok) answers.delete(id)
    resolve(c.res.ok ? c.res.clone() : undefined)
  }
}
