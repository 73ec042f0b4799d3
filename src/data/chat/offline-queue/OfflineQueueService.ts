import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ConnectivityHelper } from '#core/server/ConnectivityHelper.ts'
import { PuraniAppSafai } from '#core/session/PuraniAppSafai.ts'
import { hasPassed } from '#core/time/hasPassed.ts'
import { profileCalls } from '#data/people/account/profileCalls.ts'
import type { Box } from '#platform/boxes/Boxes.ts'
import type { Platform } from '#platform/Platform.ts'
import { type QueuedRequest, readQueuedRequest, writeQueuedRequest } from './QueuedRequest.ts'

/** What may wait: see src/data/README.md. */
type Sendable = ReturnType<typeof profileCalls.greeting> & Partial<Pick<QueuedRequest, 'priority' | 'type'>>

const BOX = 'offline_queue'
const PASS_EVERY_MS = 10_000
const BETWEEN_TWO_MS = 100
const MOST_TRIES = 5

/**
 * Requests that wait on this phone for the network. Each belongs to the person who made it: nobody else sees or sends it.
 */
export class OfflineQueueService extends InApp {
  /** Those of whoever is signed in, in the order in which they go. */
  requests: readonly QueuedRequest[] = []
  readonly #phone: Platform
  readonly #session = this.app.session
  readonly #api = this.app.get(ApiClient)
  readonly #connectivity = this.app.get(ConnectivityHelper)
  readonly #cleanUp = this.app.get(PuraniAppSafai)
  #stopTimer: (() => void) | undefined

  constructor(app: App) {
    super(app)
    this.#phone = app.platform
    makeState(this, { requests: observableRef })
    app.session.onChange(() => {
      this.show([])
      void this.recount()
    })
    app.platform.connectivity.onChange((kind) => {
      if (kind !== 'none' && this.requests.length > 0) void this.processQueue()
    })
  }

  /** Looks what lies in the box: another window may have added or sent something. */
  async recount(): Promise<void> {
    const { owner } = this.#session
    const requests = await this.read(owner).catch(() => [])
    if (owner === this.#session.owner) this.show(requests)
  }

  /**
   * Sends at once, and keeps only what has certainly not left. A newer request of the same id takes the place of the one
   * that waits: an old choice must not come back after it.
   */
  async sendOrKeep(id: string, request: Sendable): Promise<ApiResponse> {
    const { owner, generation } = this.#session
    const queued = {
      queryParams: undefined,
      priority: 1,
      type: 'other' as const,
      ...request,
      id,
      retryCount: 0,
      createdAt: this.#phone.clock.now(),
      lastAttempt: undefined,
    }
    const answer = await this.#phone.locks.exclusive(BOX, async () => {
      const box = owner === undefined ? undefined : await this.open().catch(() => undefined)
      const key = keyOf(owner, id)
      const forget = () => box?.delete(key).catch(() => {})
      // On the disk before it goes: the app may die meanwhile, and a repetition does no harm.
      await box?.put(key, writeQueuedRequest(queued)).catch(forget)
      const sent = await this.send(queued, generation)
      if (sent.success || sent.mayHaveArrived) await forget()
      return sent
    })
    void this.recount()
    return answer
  }

  /** One pass over what waits. On the whole phone there is only one at a time. */
  async processQueue(): Promise<void> {
    const { owner, generation } = this.#session
    // Without a network each try would count, and the fifth is the last.
    if (owner === undefined || !(await this.#connectivity.isOnline())) return
    const release = await this.#phone.locks.tryHold(BOX)
    if (!release) return
    try {
      for (const request of await this.read(owner)) {
        if (generation !== this.#session.generation || !(await this.process(request, keyOf(owner, request.id)))) break
        await this.#phone.clock.wait(BETWEEN_TWO_MS)
      }
    } catch (error) {
      AppLogger.error('[OfflineQueue] Error processing queue: ', error)
    } finally {
      release()
    }
    await this.recount()
  }

  /** false: the network has gone again, or the session. */
  private async process(request: QueuedRequest, key: string): Promise<boolean> {
    const box = (await this.open())!
    const { retryCount, lastAttempt } = request
    const now = this.#phone.clock.now()
    if (retryCount >= MOST_TRIES) {
      AppLogger.error(`[OfflineQueue] ❌ Max retries exceeded for ${request.id.slice(0, 16)}`)
      await box.delete(key)
      return true
    }
    if (lastAttempt && !hasPassed(backOffMs(retryCount), lastAttempt, now)) return true
    const { generation } = this.#session
    const answer = await this.send(request, generation)
    if (answer.success) await box.delete(key)
    else if (!answer.mayHaveArrived || generation !== this.#session.generation) return false
    else await box.put(key, writeQueuedRequest({ ...request, retryCount: retryCount + 1, lastAttempt: now }))
    return true
  }

  private send({ endpoint, body }: QueuedRequest, generation: number): Promise<ApiResponse> {
    return this.#api.put(endpoint, { body, generation })
  }

  private async read(owner: string | undefined): Promise<QueuedRequest[]> {
    const box = owner === undefined ? undefined : await this.open()
    const stored = (await box?.withPrefix(keyOf(owner, ''))) ?? []
    const requests = stored.map(([key, text]) => ({ key, request: readStored(text) }))
    for (const { key, request } of requests) if (!request) await box!.delete(key)
    return requests
      .flatMap(({ request }) => request ?? [])
      .sort((a, b) => b.priority - a.priority || a.createdAt.getTime() - b.createdAt.getTime())
  }

  /** undefined: what an earlier installation has left for another server still lies there. */
  private async open(): Promise<Box | undefined> {
    const isOurs = await this.#cleanUp.kholneSePehle(`hive:${BOX}`, true)
    return isOurs ? this.#phone.boxes.open(BOX) : undefined
  }

  /** The timer runs only while something waits. */
  private show(requests: readonly QueuedRequest[]) {
    runInAction(() => {
      this.requests = requests
    })
    if (requests.length > 0) {
      this.#stopTimer ??= this.#phone.clock.every(PASS_EVERY_MS, () => void this.processQueue())
    } else {
      this.#stopTimer?.()
      this.#stopTimer = undefined
    }
  }
}

const keyOf = (owner: string | undefined, id: string) => `${owner}|${id}`

const backOffMs = (failures: number) => Math.min(300_000, 5000 * 2 ** failures)

/** Only a greeting: whoever had the phone before could have put in a payment, and it would go in the next one's name. */
function readStored(text: unknown): QueuedRequest | undefined {
  try {
    const request = readQueuedRequest(new JsonFields(JSON.parse(text as string)))
    return profileCalls.isGreeting(request) ? request : undefined
  } catch {
    return undefined
  }
}
