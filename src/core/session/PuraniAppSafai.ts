import type { Platform } from '#platform/Platform.ts'
import { InApp } from '../InApp.ts'
import { isKeptPreference, ServerStamp } from './ServerStamp.ts'

type Wipe = (phone: Platform) => Promise<unknown>

const STORES = [
  'secure',
  'prefs',
  'hive:app_cache',
  'hive:offline_queue',
  'hive:ocr_review_drafts',
  'hive:daily_sales_drafts',
  'hive:smart_sale_drafts',
  'hive:smart_purchase_drafts',
  'hive:stock_setup_drafts',
  'db:brevanto_chat.db',
  'db:brevanto_chat_history.db',
  'db:brevanto_logs.db',
  'share',
  'fcm',
]
/** Payments under way. It goes with the preferences, where they would lie if a browser wrote those at once. */
export const PENDING_WRITES_BOX = 'pending_writes'
const START_MS = 20_000
const STORE_MS = 8000

/** Wipes, once, what an earlier installation has left that spoke with another server. */
export class PuraniAppSafai extends InApp {
  private readonly phone: Platform = this.app.platform
  private readonly stamp: ServerStamp = new ServerStamp(this.app.platform)
  private hasStopped = false

  /**
   * At the start, before anything reads the session or opens a store. After 20 seconds the app starts, and the rest is
   * wiped at the next start, or when it is opened. Answers whether there was something to do.
   */
  async cleanUp(others: { share?: Wipe; fcm?: Wipe } = {}): Promise<boolean> {
    this.hasStopped = false
    const cancel = this.phone.clock.after(START_MS, () => {
      this.hasStopped = true
    })
    // two windows: the second one would wipe what the first has written since
    const work = this.phone.locks.exclusive('server-stamp', () => this.wipeAll(others)).catch(() => false)
    const worked = await Promise.race([work, this.phone.clock.wait(START_MS).then(() => false)])
    cancel()
    return worked
  }

  /** Asked right before a store is opened. false: it still holds another server's data and must stay closed. */
  async kholneSePehle(store: `hive:${string}` | `db:${string}`, zaroori = false): Promise<boolean> {
    if (!this.isPending(store) || (await this.wipe(store))) return true
    if (zaroori) return false
    await this.markDone([store])
    return true
  }

  markDone = (stores: readonly string[]): Promise<void> => this.stamp.markDone(stores).catch(() => {})

  private isPending = (store: string) => this.stamp.pending()?.includes(store) ?? false

  private async wipeAll(others: { share?: Wipe; fcm?: Wipe }): Promise<boolean> {
    const server = new URL(this.phone.defaultServerUrl).hostname
    if (await this.stamp.isOf(server)) return false
    if (!this.stamp.pending(server)) {
      if (await this.isPhoneEmpty()) {
        await this.stamp.write(server)
        return false
      }
      this.stamp.writePending(server, STORES)
    }
    for (const store of STORES) {
      if (this.hasStopped) break
      if (this.isPending(store)) await this.wipe(store, others)
    }
    return true
  }

  private async isPhoneEmpty(): Promise<boolean> {
    if (!this.phone.preferences.keys().every(isKeptPreference)) return false
    const secrets = await this.inTime(this.phone.secrets.readAll()).catch(() => undefined)
    return secrets !== undefined && Object.keys(secrets).length === 0
  }

  private wipe(store: string, others: { share?: Wipe; fcm?: Wipe } = {}): Promise<boolean> {
    return this.phone.locks.exclusive(`wipe ${store}`, async () => {
      if (!this.isPending(store)) return true
      try {
        await this.inTime(this.karo(store, others))
      } catch {
        return false
      }
      await this.markDone([store])
      return true
    })
  }

  private async karo(store: string, others: { share?: Wipe; fcm?: Wipe }): Promise<void> {
    const { preferences, secrets, boxes, database } = this.phone
    const [kind, name] = store.split(':', 2)
    if (kind === 'hive') await boxes.open(name!).clear()
    else if (kind === 'db') await database.delete(name!)
    else if (store === 'secure') await secrets.deleteAll()
    else if (store === 'share') await others.share?.(this.phone)
    else if (store === 'fcm') await others.fcm?.(this.phone)
    else if (store === 'prefs') {
      const stale = preferences.keys().filter((key) => !isKeptPreference(key))
      if (!stale.map((key) => preferences.remove(key)).every(Boolean)) throw new Error('A preference stays')
      await boxes.open(PENDING_WRITES_BOX).clear()
    }
  }

  private inTime<T>(work: Promise<T>): Promise<T> {
    const tooLate = this.phone.clock.wait(STORE_MS).then(() => {
      throw new Error('Took too long')
    })
    return Promise.race([work, tooLate])
  }
}
