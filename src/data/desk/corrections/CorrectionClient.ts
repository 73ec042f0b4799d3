import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import type { Answered, NoAnswer } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { type CorrectionCode, CorrectionReplyFailure, failUnless } from './CorrectionReplyFailure.ts'

const PATHS =
  /^\/api\/(sales\/(smart-sale\/(correction-|sale-only-manifests\/|date-confirmations\/)|day-close(\?|\/item$))|chat\/media\/|finance\/expense-categories$)/
const FILES = /^\/api\/chat\/media\/|\.(png|pdf)$/
const TAG = /^"[0-9a-f]{64}"$/

export const MIB = 1_048_576

/** How one kind of correction speaks with the server, where that isn't as usual. */
export interface CorrectionRules {
  readonly tenant?: 'needed' | 'none'
  /** For the whole of a request; a photo or paper may take its time while it moves. */
  readonly seconds?: number
  readonly maxBytes?: (path: string) => number
  /** What an answer is that is too large, or not the JSON that was meant. */
  readonly unreadable?: 'unavailable' | 'held'
  /** Beside the usual ones; what isn't named is "unavailable". */
  readonly statuses?: Readonly<Record<number, CorrectionCode>>
}

const USUAL = { tenant: 'needed', seconds: 20, maxBytes: () => MIB, unreadable: 'unavailable' } as const
const USUAL_STATUSES = { 404: 'disabled', 409: 'changed', 422: 'held' } as const

interface CorrectionOpening {
  /** Whose item it is. */
  readonly userId: string
  readonly stillCurrent: () => boolean
  readonly isEnabled?: () => boolean
}

export interface CorrectionRequest {
  readonly method: 'GET' | 'POST'
  readonly path: string
  /** The revision on which the step acts, in quotes. */
  readonly tag?: string
  readonly json?: JsonObject
  /** In place of `json`, where each letter counts. */
  readonly jsonText?: string
  readonly headers?: Readonly<Record<string, string>>
}

/** Of one item and one session: whatever comes after either has changed is dropped. */
export class CorrectionClient extends InApp {
  readonly tenantId: string
  private readonly opening: CorrectionOpening
  private readonly rules: Required<CorrectionRules>
  private readonly server = this.app.get(ServerTransport)
  private readonly session = this.app.session
  private readonly clock = this.app.platform.clock
  private readonly generation: number

  /** Throws "changed" or "disabled". */
  constructor(app: App, rules: CorrectionRules, opening: CorrectionOpening) {
    super(app)
    this.rules = { ...USUAL, ...rules, statuses: { ...USUAL_STATUSES, ...rules.statuses } }
    this.opening = opening
    this.generation = app.session.generation
    const tenantId = app.session.getTenantId()
    failUnless(isUuid(tenantId), 'changed')
    this.tenantId = tenantId
    this.guard()
  }

  isValid(): boolean {
    const { session, opening } = this
    return (
      session.generation === this.generation &&
      session.getTenantId() === this.tenantId &&
      session.getUserId() === opening.userId &&
      opening.stillCurrent()
    )
  }

  /** Before and after everything that is waited for. */
  guard(): void {
    failUnless(this.opening.isEnabled?.() ?? true, 'disabled')
    failUnless(this.isValid(), 'changed')
  }

  /** Answers a 200 only, and is never repeated: the user decides that. */
  async request({ method, path, tag, json, jsonText, headers }: CorrectionRequest): Promise<Answered> {
    this.guard()
    failUnless(PATHS.test(path), 'unavailable')
    const { tenant, seconds, maxBytes, unreadable, statuses } = this.rules
    const stop = new AbortController()
    const cancelTimer = FILES.test(path) ? () => {} : this.clock.after(seconds * 1000, () => stop.abort())
    const reply = await this.server
      .send({
        method,
        path,
        json,
        jsonText,
        tenant,
        headers: { ...headers, ...(tag !== undefined && { 'If-Match': tag }) },
        headSeconds: seconds,
        bodySeconds: seconds,
        maxBytes: maxBytes(path),
        signal: stop.signal,
        generation: this.generation,
        once: true,
      })
      .finally(cancelTimer)
    this.guard()
    if (!reply.answered) {
      throw new CorrectionReplyFailure(codeOf(reply.reason, unreadable), undefined, reply.mayHaveArrived)
    }
    const { status } = reply
    if (status !== 200) throw new CorrectionReplyFailure(statuses[status] ?? 'unavailable', status)
    return reply
  }

  /** The answer's "data", and the "state" beside it. */
  read({ json }: Answered): { state: unknown; data: JsonObject } {
    const data = isJsonObject(json) ? json.data : undefined
    failUnless(isJsonObject(json) && isJsonObject(data), this.rules.unreadable)
    return { state: json.state, data }
  }
}

function codeOf(reason: NoAnswer, unreadable: CorrectionCode): CorrectionCode {
  if (reason === 'tooLarge') return unreadable
  return reason === 'sessionChanged' || reason === 'signedOut' || reason === 'noTenant' ? 'changed' : 'unavailable'
}

export const isRevisionTag = (value: unknown): value is string => typeof value === 'string' && TAG.test(value)

export const tagOf = (revision: unknown): string => `"${revision}"`
