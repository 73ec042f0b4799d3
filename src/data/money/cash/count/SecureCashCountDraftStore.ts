import type { App } from '#core/App.ts'
import type { Locks } from '#platform/locks/Locks.ts'
import type { Secrets } from '#platform/secrets/Secrets.ts'
import { CashCountDraft } from './CashCountDraft.ts'

/** The counts that aren't sent yet, one under each key. Those of one key are read and written in turn, in all windows. */
export class SecureCashCountDraftStore {
  readonly #secrets: Secrets
  readonly #locks: Locks

  constructor({ platform }: App) {
    this.#secrets = platform.secrets
    this.#locks = platform.locks
  }

  read(key: string): Promise<string | undefined> {
    return this.#locks.exclusive(key, () => this.#secrets.read(key))
  }

  write(key: string, draft: CashCountDraft): Promise<void> {
    return this.#locks.exclusive(key, () => this.#secrets.write(key, JSON.stringify(draft.toJson())))
  }

  /** Deletes this very count. A newer one stays. */
  clearIfMatches(key: string, clientCountId: string): Promise<boolean> {
    return this.#locks.exclusive(key, async () => {
      const kept = CashCountDraft.fromJsonString((await this.#secrets.read(key)) ?? '')
      if (kept?.clientCountId !== clientCountId) return false
      await this.#secrets.delete(key)
      return true
    })
  }
}
