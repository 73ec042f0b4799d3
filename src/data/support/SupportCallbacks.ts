/*
 * Lists the callbacks asked of the support and asks for a new one. Both public methods build a
 * request and name the reader for their answer, then hand the two to one private helper, which
 * adds what they share and passes it on to serviceCall. A listed callback and a newly created one
 * go through the same reader, so they have the same shape.
 */
import type { App } from '#core/App.ts'
import { type JsonFields, objectOf, type Read } from '#core/json/JsonFields.ts'
import type { ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import { utcInstant } from '#core/time/wireTime.ts'

export type SupportCallback = ReturnType<typeof readCallback>

/**
 * A missing reason or status gets a fallback here, so callers can show both without a check; a
 * missing note stays missing.
 */
const readCallback = (callback: JsonFields) => ({
  reason: callback.anyText('reason') ?? 'Callback',
  status: callback.anyText('status') ?? 'new',
  /** Some servers keep it to themselves. */
  note: callback.anyText('note'),
})

export interface WantedCall {
  readonly mobile: string
  readonly reason: string
  readonly note: string
  /** As soon as possible without one. */
  readonly time: Date | undefined
}

const PATH = '/api/support/callbacks'

/** Asks the support to ring. */
export class SupportCallbacks {
  readonly #server: ServerTransport
  readonly #session: AuthService

  constructor(app: App) {
    this.#server = app.get(ServerTransport)
    this.#session = app.session
  }

  /** Newest first. */
  list = () =>
    this.#call({ method: 'GET', path: PATH, query: { limit: '50' } }, (answer) =>
      answer.list('callbacks', readCallback, 'skip'),
    )

  create({ mobile, reason, note, time }: WantedCall) {
    // Without a time the spread adds nothing, so preferred_time is left out of the body
    // altogether. A session without a user name sends an empty one.
    const json = {
      reason,
      note,
      user_mobile: mobile,
      user_name: this.#session.getUserName() ?? '',
      ...(time && { preferred_time: utcInstant(time) }),
    }
    return this.#call({ method: 'POST', path: PATH, json }, (answer) => answer.object('callback', readCallback, 'skip'))
  }

  #call<T>(request: ServerRequest, read: Read<T>) {
    const answer = { success: [200, 201], read: objectOf(read), whole: true, refused: '', broken: '' }
    // The request is spread after the tenant, so a request that names its own tenant setting would
    // win over this one.
    return serviceCall(this.#server, { tenant: 'ifKnown', ...request }, answer)
  }
}
