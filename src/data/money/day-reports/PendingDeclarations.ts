import { InApp } from '#core/InApp.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { parseJson } from '#core/json/parseJson.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import type { DeclDraft } from './DeclDraft.ts'

/** Whose report of which shop and day. */
interface DeclScope {
  readonly tenantId: string
  readonly actorId: string
  readonly shopId: string
  readonly businessDate: string
}

/**
 * Reports of which nobody knows whether they have arrived. The same content goes out under the same id again; any other is
 * a new version, which replaces the one before.
 */
export class PendingDeclarations extends InApp {
  readonly #box = this.app.platform.boxes.open(PENDING_WRITES_BOX)

  /**
   * Sends the draft under its id, while no other window does. `send` answers whether it has ended; until then the id is
   * kept. undefined: the phone can't remember the id, and nothing was sent.
   */
  async sendOnce<T extends { readonly hasEnded: boolean }>(
    { tenantId, actorId, shopId, businessDate }: DeclScope,
    draft: DeclDraft,
    send: (clientId: string) => Promise<T>,
  ): Promise<T | undefined> {
    const key = `daily-declaration-pending-v1/${tenantId}/${actorId}/${shopId}/${businessDate}`
    const fingerprint = await draft.fingerprint()
    return this.app.platform.locks.exclusive(key, async () => {
      const id = await this.#idFor(key, fingerprint)
      if (!id) return undefined
      const end = await send(id)
      // Left there, it would only be given to the very same report.
      if (end.hasEnded) await this.#box.delete(key).catch(() => {})
      return end
    })
  }

  async #idFor(key: string, fingerprint: string): Promise<string | undefined> {
    try {
      const text = await this.#box.get(key)
      const sent = typeof text === 'string' ? parseJson(text) : undefined
      if (isJsonObject(sent) && sent.fingerprint === fingerprint && typeof sent.id === 'string') return sent.id
      const id = crypto.randomUUID()
      await this.#box.put(key, JSON.stringify({ id, fingerprint }))
      return id
    } catch (error) {
      AppLogger.error("The phone can't keep which report is being sent", error)
      return undefined
    }
  }
}
