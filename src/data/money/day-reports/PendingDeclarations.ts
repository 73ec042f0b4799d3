import { InApp } from '#core/InApp.ts'
import { type HeldWrite, PendingWrites } from '#core/pending/PendingWrites.ts'
import type { DeclDraft } from './DeclDraft.ts'

/** Whose report of which shop and day. */
interface DeclScope {
  readonly tenantId: string
  readonly actorId: string
  readonly shopId: string
  readonly businessDate: string
}

interface Sent {
  /** By this id the server recognises the report. */
  readonly id: string
  /** The fingerprint of the report's content. */
  readonly fingerprint: string
}

/** Reports of which nobody knows whether they have arrived. The same content goes out under the same id again. */
export class PendingDeclarations extends InApp {
  readonly #sent: PendingWrites<DeclScope, Sent> = new PendingWrites(this.app, {
    keyOf: ({ tenantId, actorId, shopId, businessDate }) =>
      `daily-declaration-pending-v1/${tenantId}/${actorId}/${shopId}/${businessDate}`,
    read: (json) => ({ id: json.required('text', 'id'), fingerprint: json.required('text', 'fingerprint') }),
    replacesUnreadable: true,
  })

  /**
   * Sends the draft under its id, while no other window does. `send` answers whether it has ended; until then the id is
   * kept. undefined: the phone can't remember the id, and nothing was sent.
   */
  async sendOnce<T extends { readonly hasEnded: boolean }>(
    scope: DeclScope,
    draft: DeclDraft,
    send: (clientId: string) => Promise<T>,
  ): Promise<T | undefined> {
    const fingerprint = await draft.fingerprint()
    return this.#sent.exclusive(scope, async (held) => {
      const id = await this.#pendingIdFor(scope, fingerprint, held)
      if (!id) return undefined
      const end = await send(id)
      if (end.hasEnded) await held.clear(id)
      return end
    })
  }

  async #pendingIdFor(scope: DeclScope, fingerprint: string, held: HeldWrite<Sent>): Promise<string | undefined> {
    const before = await this.#sent.read(scope)
    if (typeof before === 'object') {
      if (before.found.fingerprint === fingerprint) return before.found.id
      await held.clear(before.found.id)
    }
    const id = crypto.randomUUID()
    return (await held.begin({ id, fingerprint })) === 'started' ? id : undefined
  }
}
