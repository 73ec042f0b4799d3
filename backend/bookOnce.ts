import type { MiddlewareHandler } from 'hono'
import { textOf } from './answers.ts'

/** It compares the whole payment, and knows those that were taken back. */
const KNOWS_BY_ITSELF = '/api/finance/vendors/transactions'

/** Answers a repeated write as the first one, which it knows by its `client_request_id`. */
export function bookOnce(): MiddlewareHandler {
  const answers = new Map<string, Promise<Response | undefined>>()
  return async (c, next) => {
    const id = c.req.path !== KNOWS_BY_ITSELF && (await idOf(c.req.raw.clone()))
    if (!id) return next()
    // A form may have two calls for one entry.
    const call = `${c.req.method} ${c.req.path} ${id}`
    const earlier = answers.get(call)
    const booked = earlier && (await earlier)
    if (booked) return booked.clone()
    const { promise, resolve } = Promise.withResolvers<Response | undefined>()
    answers.set(call, promise)
    await next()
    const isBooked = await hasTaken(c.res)
    // What was refused may be tried anew.
    if (!isBooked) answers.delete(call)
    resolve(isBooked ? c.res.clone() : undefined)
  }
}

async function idOf(request: Request): Promise<string> {
  const isForm = request.headers.get('Content-Type')?.startsWith('multipart/')
  const fields = await (isForm ? request.formData().then(Object.fromEntries) : request.json()).catch(() => undefined)
  return textOf(fields ?? {}, 'client_request_id')
}

/** Some refusals come with a 200. */
async function hasTaken(answer: Response): Promise<boolean> {
  if (!answer.ok) return false
  const body: { success?: unknown; status?: unknown } | undefined = await answer
    .clone()
    .json()
    .catch(() => undefined)
  return body?.success !== false && body?.status !== 'failed'
}
