import type { App } from '#core/App.ts'
import { AppConfigService } from '#core/config/AppConfigService.ts'
import { InApp } from '#core/InApp.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { parseJson } from '#core/json/parseJson.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { OwnMemory } from '#core/preferences/OwnMemory.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { type AppConfigResponse, readScreenDocument } from './ScreenDocument.ts'

const KEPT = 'sdui_config_cache'
const FRESH_MS = 300_000

/** Without a server and a copy of what it said last. */
const builtIn = readScreenDocument({
  navigation: {
    bottom_nav: [
      { id: 'home', label: 'Home', icon: 'home', screen: 'home' },
      { id: 'inventory', label: 'Inventory', icon: 'inventory_2', screen: 'inventory' },
      { id: 'profile', label: 'Profile', icon: 'person', screen: 'profile' },
    ],
  },
})

interface Memory {
  readonly document: AppConfigResponse
  /** Missing for a copy from the phone: the next one who asks asks the server. */
  readonly readAt?: number
  /** It came with the signed configuration, and goes with it. */
  readonly isSigned?: boolean
}

/** Gets the document that describes screens: signed with the app's configuration, else by a request of its own. */
export class SDUIService extends InApp {
  readonly #signed = this.app.get(AppConfigService)
  readonly #server = this.app.get(ServerTransport)
  readonly #session = this.app.session
  readonly #kept = this.app.get(OwnMemory)
  readonly #clock = this.app.platform.clock
  #memory: Memory | undefined
  #fetching: Promise<AppConfigResponse> | undefined

  constructor(app: App) {
    super(app)
    app.session.onChange(() => {
      this.#memory = undefined
      this.#fetching = undefined
    })
  }

  /** What it has answered came from the phone: the server was out of reach, or had nothing that can be read. */
  get isOld(): boolean {
    return this.#memory?.readAt === undefined
  }

  /** Never fails: at the worst it answers three tabs. */
  async getConfig(forceRefresh = false): Promise<AppConfigResponse> {
    const isCurrent = this.#session.sameAsNow()
    const sections = await this.#signed.sduiSections({ refetch: forceRefresh }).catch(() => undefined)
    if (!isCurrent()) return builtIn
    const signed = sections && readOrNothing(sections)
    if (signed) {
      this.#memory = { document: signed, readAt: this.#now(), isSigned: true }
      return signed
    }
    if (this.#memory?.isSigned) this.#memory = undefined
    if (!forceRefresh) {
      const { document, readAt } = this.#memory ?? {}
      if (document && readAt !== undefined && this.#now() - readAt < FRESH_MS) return document
      if (this.#fetching) return this.#fetching
    }
    const fetching = this.#fetch(isCurrent).finally(() => {
      if (this.#fetching === fetching) this.#fetching = undefined
    })
    this.#fetching = fetching
    return fetching
  }

  async #fetch(isCurrent: () => boolean): Promise<AppConfigResponse> {
    const reply = await this.#server.send({ method: 'GET', path: '/api/sdui/config' })
    if (!isCurrent()) return builtIn
    const isDone = reply.answered && reply.status >= 200 && reply.status <= 299
    const json = isDone ? documentIn(reply.json) : undefined
    const document = json && readOrNothing(json)
    if (document) {
      this.#memory = { document, readAt: this.#now() }
      this.#kept.write(KEPT, json)
      return document
    }
    const kept = this.#kept.read(KEPT)
    const copy = kept === undefined ? undefined : readOrNothing(kept)
    if (copy) this.#memory = { document: copy }
    return copy ?? builtIn
  }

  readonly #now = () => this.#clock.now().getTime()
}

/** It may lie in an envelope, or come as a text. undefined: there is none. */
function documentIn(answer: unknown): JsonObject | undefined {
  const isEnvelope = isJsonObject(answer) && !('config_version' in answer) && 'data' in answer
  const found = isEnvelope ? answer.data : answer
  if (found === undefined || found === null) return undefined
  const json = typeof found === 'string' ? parseJson(found) : found
  if (isJsonObject(json)) return json
  return typeof found === 'string' ? undefined : {}
}

function readOrNothing(json: unknown): AppConfigResponse | undefined {
  try {
    return readScreenDocument(json)
  } catch (error) {
    AppLogger.error('The screens of the server can’t be read', error)
    return undefined
  }
}
