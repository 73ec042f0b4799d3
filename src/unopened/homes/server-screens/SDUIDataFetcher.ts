import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { businessToday } from '#core/time/businessDay.ts'
import type { SDUIAPIBinding } from './ScreenDocument.ts'
import { SDUIMana } from './SDUIMana.ts'
import { valueAt } from './valueAt.ts'

const MINUTE_MS = 60_000
const OLDEST_MS = 7 * 24 * 60 * MINUTE_MS

interface CacheEntry {
  readonly at: Date
  /** The whole answer: each node takes its own part of it. */
  readonly data: JsonObject
  freshUntil: number
}

export interface SDUIFetchNatija {
  /** What can be shown; beside `answer` when that has failed and an older copy was found. */
  readonly data?: JsonObject | undefined
  /** When it was true. */
  readonly readAt?: Date | undefined
  /** How it has failed. */
  readonly answer?: ApiResponse | undefined
}

interface Wish {
  readonly dateFilter?: string | undefined
  /** Somebody has asked for it anew. */
  readonly isNew?: boolean
}

/** The figures of the pages that the server describes. Nothing of it outlives the session. */
export class SDUIDataFetcher extends InApp {
  readonly #server = this.app.get(ApiClient)
  readonly #session = this.app.session
  readonly #clock = this.app.get(ServerClock)
  readonly #cache = new Map<string, CacheEntry>()

  constructor(app: App) {
    super(app)
    app.session.onChange(() => this.#cache.clear())
  }

  /** Never fails. */
  async fetch(binding: SDUIAPIBinding, { dateFilter = '', isNew }: Wish = {}): Promise<SDUIFetchNatija> {
    const { endpoint, method, field, cacheMinutes } = binding
    const key = `${method === 'POST' ? 'POST ' : ''}${endpoint}:${dateFilter}`
    const known = this.#cache.get(key)
    const partOf = (data: JsonObject) => (field ? asMap(valueAt(data, field), 'value') : data)
    // Another day has another "yesterday".
    const isFresh = known && this.#now() < known.freshUntil && businessToday(known.at) === this.#clock.today
    if (cacheMinutes > 0 && isFresh && !isNew) {
      return { data: partOf(known.data), readAt: known.at }
    }
    const isCurrent = this.#session.sameAsNow()
    const path = dateFilter ? ofPeriod(endpoint, dateFilter) : endpoint
    // Who reads by POST may also change something: nobody sends that twice by himself.
    const answer = await (method === 'POST' ? this.#server.post(path, { once: true }) : this.#server.get(path))
    // An empty list may come as nothing at all.
    if (answer.success && answer.data === undefined) return { data: {}, readAt: this.#clock.now() }
    if (answer.success) {
      const data = asMap(answer.data, 'data')
      const at = this.#clock.now()
      if (cacheMinutes > 0 && isCurrent()) {
        this.#cache.set(key, { at, data, freshUntil: at.getTime() + cacheMinutes * MINUTE_MS })
      }
      return { data: partOf(data), readAt: at }
    }
    const isOffline = SDUIMana.fromResponse(answer)?.kind === 'netNahiBinaNakal'
    if (isOffline && isCurrent() && known && this.#now() - known.at.getTime() < OLDEST_MS) {
      return { data: partOf(known.data), readAt: known.at, answer }
    }
    return { answer }
  }

  /** A GET that does something. */
  call = (endpoint: string): Promise<ApiResponse> => this.#change(this.#server.get(endpoint, { once: true }))

  post = (endpoint: string, body: JsonObject): Promise<ApiResponse> =>
    this.#change(this.#server.post(endpoint, { body, once: true }))

  /** Whoever has changed something wants to see it. */
  async #change(sent: Promise<ApiResponse>): Promise<ApiResponse> {
    const answer = await sent
    for (const entry of this.#cache.values()) entry.freshUntil = 0
    return answer
  }

  readonly #now = () => this.#clock.now().getTime()
}

/** What names its own period stays with it: nobody could tell which of two counts. */
const ofPeriod = (endpoint: string, period: string) =>
  /[?&]date_filter=/.test(endpoint)
    ? endpoint
    : `${endpoint}${endpoint.includes('?') ? '&' : '?'}date_filter=${encodeURIComponent(period)}`

const asMap = (value: unknown, name: string): JsonObject => (isJsonObject(value) ? value : { [name]: value })
