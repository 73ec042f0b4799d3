import type { App } from '#core/App.ts'
import { KeyedQueue } from '#core/async/KeyedQueue.ts'
import { DraftBox, wholeHoursSince } from '#core/drafts/DraftBox.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields, objectOf } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import {
  type DailySalesDraft,
  emptyDraft,
  readFields,
  readServerForm,
  readStoredForm,
  serverForm,
  storedTypedDraft,
  typedDraftKey,
} from './SaleDraft.ts'

const PATH = '/api/sales/daily-sales/draft'
const HOURS_KEPT = 4 * 24
/** What is said to be there already. */
const HOURS_ASIDE = 24
const ROUND_MS = 30_000
/** The entry waits for the server's draft; on a slow line the phone's own will do. */
const MOST_SECONDS = 5

const replacementKey = (userId: string, sheetId: string) => `${userId}:instead_of_${sheetId}`
const asideKey = ({ userId, shopId }: Pick<DailySalesDraft, 'userId' | 'shopId'>) => `${userId}:aside_${shopId}`

/** Those of each try, too: it may turn out to be what is booked. */
const photosOf = ({ photoPaths, sent }: DailySalesDraft): readonly string[] => [
  ...new Set([
    ...photoPaths,
    ...(sent?.tries ?? []).flatMap(({ typed }) => readFields(new JsonFields(typed)).photoPaths),
  ]),
]

/** Where they lie on the phone. */
export function typedSaleDrafts(app: App): DraftBox<DailySalesDraft> {
  const clock = app.get(ServerClock)
  return new DraftBox<DailySalesDraft>(app, 'daily_sales_drafts', {
    read: (json) => readStoredForm(json, clock.now()),
    expired: ({ savedAt, sent, there }) =>
      !sent && wholeHoursSince(savedAt, clock.now()) >= (there ? HOURS_ASIDE : HOURS_KEPT),
    files: photosOf,
  })
}

/**
 * Unfinished entries, on the phone first and then on the server, where the person's other phones find them. What the
 * server doesn't take goes with the next round, as long as he is signed in.
 */
export class SaleDrafts extends InApp {
  readonly #box: DraftBox<DailySalesDraft>
  readonly #server = this.app.get(ApiClient)
  readonly #session = this.app.session
  /** Drafts of several phones and sheets of the server are compared by it. */
  readonly #clock = this.app.get(ServerClock)
  readonly #turns = new KeyedQueue()
  /** What the server has by now, by its key. */
  readonly #onServer = new Map<string, string>()
  /** What was written last on this phone, by its key. */
  readonly #written = new Map<string, DailySalesDraft>()
  #stopRound: (() => void) | undefined

  constructor(app: App) {
    super(app)
    this.#box = typedSaleDrafts(app)
    this.#laterAgain()
  }

  /**
   * Rejects when the phone can't keep it. One that is about to be sent leaves the server first: on another phone it would
   * look like one that isn't sent yet. A bad line holds it up for some seconds only.
   */
  async save(draft: DailySalesDraft): Promise<void> {
    await this.#write(draft)
    const synced = this.#sync(typedDraftKey(draft))
    if (!draft.sent) return
    const { promise: late, resolve } = Promise.withResolvers<void>()
    const cancel = this.#clock.after(MOST_SECONDS * 1000, resolve)
    await Promise.race([synced, late])
    cancel()
  }

  /** The newer one of phone and server. What is gone here doesn't come back from there. */
  async get(shopId: string, day: IsoDay): Promise<DailySalesDraft | undefined> {
    const userId = this.#session.getUserId()
    if (!userId) return undefined
    const about = { userId, shopId, day }
    const own = await this.#box.get(typedDraftKey(about)).catch(() => undefined)
    if (own?.sent) return own
    const { data, statusCode } = await this.#server.get(PATH, {
      query: { shop_id: shopId, record_date: day },
      headSeconds: MOST_SECONDS,
      read: objectOf((answer) => readServerForm(answer, about)),
    })
    if (own?.wasOnServer && statusCode === 404 && (await this.#wasSoldSince(own))) return undefined
    const isNewer = data && (!own || data.savedAt > own.savedAt)
    const isFresh = data && wholeHoursSince(data.savedAt, this.#clock.now()) < HOURS_KEPT
    // The server's knows nothing of the bill.
    const bill = { photoPaths: own?.photoPaths ?? [], imageUrls: own?.imageUrls ?? [] }
    const newest = isNewer && isFresh ? { ...data, ...bill } : own
    return newest?.isGone ? undefined : newest
  }

  /**
   * On the phone at once, then on the server, after whatever is still on its way there. `entry`: that one is over, and the
   * day's next one, which may lie there by now from another window, stays.
   */
  async remove(shopId: string, day: IsoDay, entry?: EntryId): Promise<void> {
    const userId = this.#session.getUserId()
    if (!userId) return
    const gone = { ...emptyDraft({ userId, shopId, day, savedAt: this.#clock.now() }), isGone: true }
    const lying = entry && (await this.idAt(shopId, day))
    if (lying && lying !== entry) return
    await this.#write(gone)
    void this.#sync(typedDraftKey(gone))
  }

  /** Of the entry that lies on this phone. */
  async idAt(shopId: string, day: IsoDay): Promise<string | undefined> {
    const userId = this.#session.getUserId()
    const lying = userId && (await this.#box.get(typedDraftKey({ userId, shopId, day })).catch(() => undefined))
    return lying ? lying.id : undefined
  }

  /** The last one of this shop that somebody has called the same as what is there. */
  async aside(shopId: string): Promise<DailySalesDraft | undefined> {
    const userId = this.#session.getUserId()
    return userId ? this.#box.get(asideKey({ userId, shopId })) : undefined
  }

  putAside = (draft: DailySalesDraft): Promise<void> => this.#write(draft, asideKey(draft))

  async dropAside(shopId: string): Promise<void> {
    const userId = this.#session.getUserId()
    if (userId) await this.#box.remove(asideKey({ userId, shopId }))
  }

  /** The sale that is on its way in place of a rejected sheet. It is no draft of its day, and only this phone knows of it. */
  async replacementOf(sheetId: string): Promise<DailySalesDraft | undefined> {
    const userId = this.#session.getUserId()
    return userId ? this.#box.get(replacementKey(userId, sheetId)) : undefined
  }

  /** Kept as long as nobody knows whether it has arrived. */
  noteReplacement(sheetId: string, draft: DailySalesDraft): Promise<void> {
    return draft.sent ? this.#write(draft, replacementKey(draft.userId, sheetId)) : this.dropReplacement(sheetId)
  }

  async dropReplacement(sheetId: string): Promise<void> {
    const userId = this.#session.getUserId()
    if (userId) await this.#box.remove(replacementKey(userId, sheetId))
  }

  #write(draft: DailySalesDraft, key = typedDraftKey(draft)): Promise<void> {
    this.#written.set(key, draft)
    return this.#box.save(key, { ...draft, toJSON: () => storedTypedDraft(draft) } as DailySalesDraft)
  }

  /** Brings what lies on the phone under this key to the server. */
  #sync(key: string): Promise<boolean> {
    return this.#turns
      .run(key, async () => {
        const draft = await this.#box.get(key)
        if (!draft || draft.userId !== this.#session.getUserId()) return true
        const isHidden = draft.isGone === true || draft.sent !== undefined
        // Sent anew after a restart, it would come back although another phone has sold it, or take the place of a newer one.
        if (draft.wasOnServer && !isHidden) return true
        const state = `${draft.savedAt.getTime()} ${isHidden}`
        if (this.#onServer.get(key) === state) return true
        const { success } = isHidden ? await this.#forget(draft) : await this.#send(draft)
        if (success) this.#onServer.set(key, state)
        if (success) await this.#noteServer(key, draft)
        if (!success) this.#laterAgain()
        return success
      })
      .catch((error) => {
        AppLogger.error('A draft of a sale stays on the phone', error)
        return false
      })
  }

  /** On another phone of the same person, who has gone on with it there. */
  async #wasSoldSince({ userId, shopId, day, savedAt }: DailySalesDraft): Promise<boolean> {
    const found = await salesOfDay(this.#server, shopId, day)
    return (found?.records ?? []).some(
      ({ enteredById, createdAt }) => enteredById === userId && createdAt !== undefined && createdAt > savedAt,
    )
  }

  #send = (draft: DailySalesDraft) => this.#server.post(PATH, { body: serverForm(draft) })
  #forget = ({ shopId, day }: DailySalesDraft) =>
    this.#server.delete(PATH, { query: { shop_id: shopId, record_date: day } })

  /** Something else may have been typed meanwhile. */
  async #noteServer(key: string, { savedAt, isGone, sent }: DailySalesDraft): Promise<void> {
    const written = this.#written.get(key)
    const now = await this.#box.get(key)
    // While the disk was read, too: the older one would take the place of a sale that is on its way.
    if (this.#written.get(key) !== written) return
    if (sent || !now || now.sent || now.savedAt.getTime() !== savedAt.getTime()) return
    if (isGone && now.isGone) await this.#box.remove(key)
    if (!isGone && !now.isGone) await this.#write({ ...now, wasOnServer: true })
  }

  #laterAgain(): void {
    this.#stopRound ??= this.#clock.after(ROUND_MS, () => {
      this.#stopRound = undefined
      void this.#round().catch((error) => AppLogger.error('Drafts of sales stay on the phone', error))
    })
  }

  async #round(): Promise<void> {
    const userId = this.#session.getUserId()
    if (!userId) return
    await this.#box.dropExpired()
    for (const draft of await this.#box.withPrefix(`${userId}:`)) {
      if (!(await this.#sync(typedDraftKey(draft)))) return
    }
  }
}
