import type { App } from '#core/App.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { parseJson } from '#core/json/parseJson.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import type { Box } from '#platform/boxes/Boxes.ts'
import type { Locks } from '#platform/locks/Locks.ts'
import type { CorrectionClient } from './CorrectionClient.ts'
import { CorrectionReplyFailure, failUnless } from './CorrectionReplyFailure.ts'

interface StepPlace {
  /** With "tenant/user" in it, so that it goes when the person deletes his account. */
  readonly key: string
  /** What the step says it is of, where the key doesn't. */
  readonly identity?: string
  /** How a step fails that isn't of this identity; "held" unless said. */
  readonly misfit?: 'held' | 'changed'
}

/**
 * How far one item has come, on the disk. It outlives the app, and mostly stays as the receipt when all is done. What can't
 * be read is never replaced.
 */
export class SavedStep {
  private readonly client: Pick<CorrectionClient, 'guard'>
  private readonly box: Box
  private readonly locks: Locks
  private readonly key: string
  private readonly identity: string | undefined
  private readonly misfit: 'held' | 'changed'

  constructor(app: App, client: Pick<CorrectionClient, 'guard'>, { key, identity, misfit = 'held' }: StepPlace) {
    this.client = client
    this.box = app.platform.boxes.open(PENDING_WRITES_BOX)
    this.locks = app.platform.locks
    this.key = key
    this.identity = identity
    this.misfit = misfit
  }

  /** undefined when nothing lies there. */
  async read(): Promise<JsonObject | undefined> {
    const text = await this.guarded(() => this.box.get(this.key))
    if (text === undefined) return undefined
    const step = typeof text === 'string' ? parseJson(text) : undefined
    failUnless(isJsonObject(step) && step.identity === this.identity, this.misfit)
    return step
  }

  /** It is on the disk when this ends. */
  async write(step: JsonObject): Promise<JsonObject> {
    const saved = { ...step, ...(this.identity && { identity: this.identity }) }
    await this.guarded(() => this.alone(() => this.box.put(this.key, JSON.stringify(saved))))
    return saved
  }

  /** Once nobody needs it any more. Another window may have written the next one: that stays. */
  async forget(id: unknown): Promise<void> {
    const deleteIt = async () => {
      const text = await this.box.get(this.key)
      const step = typeof text === 'string' ? parseJson(text) : undefined
      if (isJsonObject(step) && step.id === id) await this.box.delete(this.key)
    }
    await this.guarded(() => this.alone(deleteIt))
  }

  /** For the whole of a step, in all windows. Whoever finds it taken doesn't wait, or he would do the same again. */
  async exclusive<T>(work: () => Promise<T>): Promise<T> {
    this.client.guard()
    const release = await this.locks.tryHold(`correction-step:${this.key}`)
    failUnless(release !== undefined, 'held')
    try {
      return await work()
    } finally {
      release()
    }
  }

  private alone = (change: () => Promise<void>): Promise<void> =>
    this.locks.exclusive(`correction-step-change:${this.key}`, change)

  private async guarded<T>(access: () => Promise<T>): Promise<T> {
    this.client.guard()
    const result = await access().catch(() => {
      throw new CorrectionReplyFailure('unavailable')
    })
    this.client.guard()
    return result
  }
}
