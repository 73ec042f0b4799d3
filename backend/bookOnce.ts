import type { MiddlewareHandler } from 'hono'
import { refuse, textOf } from './answers.ts'
import type { World } from './World.ts'

/** It compares the whole payment, and knows those that were taken back. */
const KNOWS_BY_ITSELF = '/api/finance/vendors/transactions'

/** What makes something new answers 201, and these a plain 200. */
const ADDS =
  /\/(stocks\/adjust|smart-setup\/apply|sessions\/start|chat\/groups|onboard|bulk-import|set-balance|bulk-reset)$/

/** By these the server knows a repeat, too: a bill's job, and the photos of a sale. */
const KEYS = ['client_request_id', 'job_id', 'idempotency_key']

/**
 * Answers a repeated write as the first one, which it knows by its `client_request_id`. Whatever makes something new needs
 * one: a first try that comes late would make it twice.
 */
export function bookOnce(world: Pick<World, 'knowsOlderApps'>): MiddlewareHandler {
  const answers = new Map<string, Promise<Response | undefined>>()
  return async (c, next) => {
    const { method, path } = c.req
    if (method === 'GET' || path === KNOWS_BY_ITSELF) return next()
    const isForm = c.req.header('Content-Type')?.startsWith('multipart/') ?? false
    const fields = await fieldsIn(c.req.raw.clone(), isForm)
    const id = textOf(fields, 'client_request_id')
    // A form may have two calls for one entry.
    const call = `${method} ${path} ${id}`
    const earlier = id ? answers.get(call) : undefined
    const booked = earlier && (await earlier)
    if (booked) return booked.clone()
    const { promise, resolve } = Promise.withResolvers<Response | undefined>()
    if (id) answers.set(call, promise)
    await next()
    const isBooked = await hasTaken(c.res)
    // What was refused may be tried anew.
    if (!isBooked) answers.delete(call)
    resolve(isBooked ? c.res.clone() : undefined)
    // A photo or a paper is no entry yet.
    const isNew = isBooked && ((c.res.status === 201 && !isForm) || ADDS.test(path))
    if (!isNew || world.knowsOlderApps || KEYS.some((key) => textOf(fields, key))) return
    refuse(400, `${method} ${path} makes something new: sent without a client_request_id, it may be there twice`)
  }
}

const fieldsIn = async (request: Request, isForm: boolean): Promise<Record<string, unknown>> =>
  (await (isForm ? request.formData().then(Object.fromEntries) : request.json()).catch(() => undefined)) ?? {}

/** Some refusals come with a 200. */
async function hasTaken(answer: Response): Promise<boolean> {
  if (!answer.ok) return false
  const body: Record<string, unknown> =
    (await answer
      .clone()
      .json()
      .catch(() => undefined)) ?? {}
  return body.success !== false && body.created !== false && body.status !== 'failed'
}
