import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import type { Credentials, NoAnswer } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { withRequestId } from '#core/server/withRequestId.ts'

/** `network`: the server couldn't be reached. `server`: it refused, or failed. */
export type SupportStartResult = 'ok' | 'network' | 'server'

export interface OpenedSession {
  readonly id: string
  /** '' when the server gives none. */
  readonly code: string
  /** Who has opened it, for an end that must be told after he has gone. */
  readonly credentials: Credentials
  /** false: somebody else is signed in here now, or nobody. */
  readonly isOurs: () => boolean
}

const PATH = '/api/support/sessions'
const TRIES = 3
const PAUSE_MS = 1000
const START_SECONDS = 12
const END_SECONDS = 8
/** Another try would end the same way. */
const FINAL: readonly NoAnswer[] = ['signedOut', 'noTenant', 'stopped', 'sessionChanged']

/** Opens and ends sessions on the server. */
export class SupportSessions extends InApp {
  readonly #server = this.app.get(ServerTransport)
  readonly #session = this.app.session
  readonly #clock = this.app.platform.clock
  /** Over on this phone, while the agent still waits for it. */
  #untold: (() => void)[] = []

  constructor(app: App) {
    super(app)
    app.platform.connectivity.onChange((kind) => {
      if (kind !== 'none') for (const tell of this.#untold.splice(0)) tell()
    })
  }

  async open(): Promise<OpenedSession | 'network' | 'server'> {
    const { generation } = this.#server
    const isOurs = this.#session.sameAsNow()
    const who = { user_name: this.#session.getUserName() ?? '', user_mobile: this.#session.getUserPhone() ?? '' }
    const json = withRequestId(who, newEntryId())
    const tenantId = this.#session.getTenantId()
    const token = await this.#session.getToken().catch(() => undefined)
    const credentials = { ...(token && { token }), ...(tenantId && { tenantId }) }
    for (let tries = 1; ; tries++) {
      const request = { method: 'POST', path: PATH, json, headSeconds: START_SECONDS, once: true, generation } as const
      const reply = await this.#server.send(request)
      let failure: 'network' | 'server' = 'network'
      if (reply.answered && (reply.status === 200 || reply.status === 201)) {
        const opened = readSession(reply.json, { credentials, isOurs })
        if (opened) return opened
      } else if (reply.answered) {
        failure = 'server'
        if (reply.status < 500) return failure
      } else if (FINAL.includes(reply.reason)) return 'server'
      if (tries === TRIES) return failure
      await this.#clock.wait(PAUSE_MS)
    }
  }

  /** Nobody waits for it. Without a network it is told when that is back. */
  async end(session: OpenedSession): Promise<void> {
    const { id, credentials, isOurs } = session
    const path = `${PATH}/${encodeURIComponent(id)}/end`
    const request = { method: 'POST', path, headSeconds: END_SECONDS, once: true } as const
    const reply = await this.#server.send(isOurs() ? request : { ...request, credentials })
    if (!reply.answered) this.#untold.push(() => void this.end(session))
  }
}

function readSession(json: unknown, owner: Pick<OpenedSession, 'credentials' | 'isOurs'>): OpenedSession | undefined {
  try {
    return new JsonFields(json).object('session', (fields) => ({
      id: fields.required('text', 'id'),
      code: fields.anyText('code') ?? '',
      ...owner,
    }))
  } catch {
    return undefined
  }
}
