import { makeObservable, observable, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { KeyedQueue } from '#core/async/KeyedQueue.ts'
import { RunOnceMore } from '#core/async/RunOnceMore.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { PhotoDiskCache } from '#core/photos/PhotoDiskCache.ts'
import type { Platform } from '#platform/Platform.ts'
import { type ChatApiResult, mayStillSucceed } from './ChatApi.ts'
import { ChatGroupsController } from './ChatGroupsController.ts'
import type { ChatMessage } from './ChatMessage.ts'
import { ChatSender } from './ChatSender.ts'
import { OutboxFiles } from './OutboxFiles.ts'
import type { OutboxRow } from './OutboxRow.ts'
import { OutboxRows } from './OutboxRows.ts'
import { type OutgoingMessage, outboxRow } from './OutgoingMessage.ts'
import { isPaperReview } from './paperReview.ts'
import { afterCut, afterFailure, LONGEST_PAUSE_MS } from './sendFailure.ts'

const DRAIN_EVERY_MS = 5000
const WRITE_AGAIN_MS = 30_000
/** After so many failures the next message of the group is tried too. */
const TRIES_ALONE = 5
const LONG_WAIT_MS = 600_000

/**
 * Sends whatever the user writes, photographs or shares into a group: first onto the disk, then out, as often as it
 * takes, one message at a time.
 */
export class ChatOutbox extends InApp {
  /** Rises with every change of what waits. */
  changes = 0
  private readonly rows = this.app.get(OutboxRows)
  private readonly sender = this.app.get(ChatSender)
  private readonly session = this.app.session
  private readonly phone: Platform
  private readonly config = this.app.get(AppConfig)
  private readonly files = this.app.get(OutboxFiles)
  private readonly seenPhotos = this.app.get(PhotoDiskCache)
  private readonly groups = this.app.get(ChatGroupsController)
  private readonly sentListeners = new Set<(message: ChatMessage) => void>()
  private readonly draining = new RunOnceMore(() => this.passes())
  /** Messages that can't get through although others can: these no longer wait for them. */
  private readonly aside = new Set<string>()
  private readonly turns = new KeyedQueue()
  private readonly shrinking = new SingleFlight<'next', void>()
  /** Their photos wait as small as they go out. */
  private readonly shrunk = new Set<string>()
  private opening: Promise<void> | undefined
  private lastCreatedAt = 0

  constructor(app: App) {
    super(app)
    this.phone = app.platform
    makeObservable(this, { changes: observable })
  }

  /** Brings back what an earlier start has left, and begins to send it. */
  open(): Promise<void> {
    this.opening ??= this.start()
    return this.opening
  }

  /**
   * Ends when all of it is on the phone's disk, and only then it is seen among the messages. Rejects when it isn't, as
   * on a full phone: then nothing of it is kept or sent.
   */
  async enqueue(messages: OutgoingMessage | readonly OutgoingMessage[]): Promise<readonly string[]> {
    const { owner } = this.session
    if (!owner) throw new Error('Nobody is signed in')
    await this.open()
    // The second try has the same ids: what the disk took in the first, and couldn't say, would go out as another message.
    const ids = new Map<OutgoingMessage, string>()
    const take = () => this.take([messages].flat() as readonly OutgoingMessage[], owner, ids)
    // One after the other, or a text would overtake the photo before it.
    return this.turns.run('', () =>
      take().catch(async () => {
        // Photos that the server has make room for what it hasn't.
        await this.seenPhotos.empty()
        return take()
      }),
    )
  }

  /** What the present user still has on its way to a group, oldest first. Observable. */
  waiting(groupId: string): readonly OutboxRow[] {
    void this.changes
    const { owner } = this.session
    return [...this.rows.all.values()]
      .filter((row) => row.groupId === groupId && row.owner === owner)
      .sort((a, b) => a.createdAt - b.createdAt)
  }

  /** Whether the present user has anything left to send, in any group. */
  hasOwn(): boolean {
    const { owner } = this.session
    return [...this.rows.all.values()].some((row) => row.owner === owner)
  }

  /** Whether a message still waits, or has gone in the last days. */
  async knows(clientMsgId: string): Promise<boolean> {
    await this.open()
    return this.rows.knows(clientMsgId)
  }

  /** Its files go again too: the server may have forgotten them, and refuse the message for ever. */
  async retry(clientMsgId: string): Promise<void> {
    const anew = { state: 'queued', mediaIds: [], attempts: 0, nextAttemptAt: 0, lastError: undefined } as const
    void this.rows.change(clientMsgId, anew)
    this.changed()
    await this.drain()
  }

  async discard(clientMsgId: string): Promise<void> {
    await this.remove(clientMsgId, 'discarded')
  }

  /** Who has anything left to send, as "tenant/user". */
  async owners(): Promise<readonly string[]> {
    await this.open()
    return [...new Set([...this.rows.all.values()].map(({ owner }) => owner))]
  }

  /** What waits for somebody who never comes back. */
  async discardAllOf(owner: string): Promise<void> {
    await this.open()
    const own = [...this.rows.all.values()].filter((row) => row.owner === owner)
    await Promise.all(own.map(({ clientMsgId }) => this.discard(clientMsgId)))
  }

  /** Hears the server's copy of each message that it has taken. */
  onSent(listener: (message: ChatMessage) => void): () => void {
    this.sentListeners.add(listener)
    return () => void this.sentListeners.delete(listener)
  }

  /** Sends what is due. Ends when nothing is left that could go now. */
  drain(): Promise<void> {
    return this.draining.ask()
  }

  private async take(
    messages: readonly OutgoingMessage[],
    owner: string,
    ids: Map<OutgoingMessage, string>,
  ): Promise<readonly string[]> {
    const undo: (() => Promise<void>)[] = []
    try {
      const rows: OutboxRow[] = []
      for (const message of messages) {
        const clientMsgId = ids.get(message) ?? message.clientMsgId ?? crypto.randomUUID()
        if (message.clientMsgId && !ids.has(message) && (await this.rows.knows(clientMsgId))) continue
        ids.set(message, clientMsgId)
        const localPaths = await this.files.keep(message.files ?? [], clientMsgId, undo)
        this.lastCreatedAt = Math.max(this.phone.clock.now().getTime(), this.lastCreatedAt + 1)
        rows.push(outboxRow(message, { clientMsgId, owner, localPaths, createdAt: this.lastCreatedAt }))
      }
      await this.rows.add(rows)
      const groups = new Set(rows.map(({ groupId }) => groupId))
      this.changed()
      this.wake(({ groupId, clientMsgId }) => groups.has(groupId) && !this.aside.has(clientMsgId))
      return rows.map(({ clientMsgId }) => clientMsgId)
    } catch (error) {
      for (const step of undo) await step().catch(() => {})
      throw error
    }
  }

  private async start(): Promise<void> {
    const { clock, connectivity, lifecycle } = this.phone
    await this.rows.open()
    this.changed()
    this.lastCreatedAt = Math.max(0, ...[...this.rows.all.values()].map((row) => row.createdAt))
    clock.every(DRAIN_EVERY_MS, () => {
      void this.drain()
      void this.shrinking.run('next', this.shrinkNext)
    })
    connectivity.onChange((kind) => kind !== 'none' && this.wake())
    lifecycle.onChange((state) => state === 'front' && this.wake())
    this.session.onChange(() => {
      this.changed()
      void this.drain()
    })
    this.wake()
    void this.sweepFiles().catch(() => {})
    this.groups.countUnsentBy((groupId) => this.waiting(groupId).length > 0)
  }

  /**
   * Somebody waits for it, or the line is another one: a pause would only hold it up. This try isn't counted, unless the
   * message has waited for long: whoever opens the app for a minute at a time would never get past one that can't go.
   */
  private wake(isMeant: (row: OutboxRow) => boolean = () => true) {
    const now = this.phone.clock.now().getTime()
    for (const row of this.rows.all.values()) {
      if (row.state !== 'queued' || row.nextAttemptAt === 0 || !isMeant(row)) continue
      const attempts = now - row.createdAt > LONG_WAIT_MS ? row.attempts : Math.max(0, row.attempts - 1)
      this.rows.show(row.clientMsgId, { nextAttemptAt: 0, attempts })
    }
    void this.drain()
  }

  /** While nothing can go. One photo each time: he may be taking the next ones. */
  private shrinkNext = async (): Promise<void> => {
    const isFree = () => this.phone.connectivity.kind === 'none'
    const isLarge = (row: OutboxRow) =>
      this.isWaiting(row) && row.localPaths.length > 0 && !this.shrunk.has(row.clientMsgId)
    const next = isFree() && [...this.rows.all.values()].find(isLarge)
    if (!next) return
    this.shrunk.add(next.clientMsgId)
    await this.sender.shrink(next, () => isFree() && this.rows.all.has(next.clientMsgId)).catch(() => {})
  }

  private async passes(): Promise<void> {
    while (await this.pass()) {}
  }

  /**
   * One message of each group, so that a long row in one of them doesn't hold up the others. The oldest goes first, and
   * while it waits for a better moment, its group waits with it. Answers whether to go on at once.
   */
  private async pass(): Promise<boolean> {
    const groups = new Set<string>()
    const stuck = new Map<string, string>()
    let goesOn = false
    const oldestFirst = [...this.rows.all.values()].sort((a, b) => a.createdAt - b.createdAt)
    for (const { clientMsgId, groupId } of oldestFirst) {
      const row = this.rows.all.get(clientMsgId)
      if (!row || groups.has(groupId) || !this.isWaiting(row)) continue
      if (!this.isDue(row)) {
        if (!this.aside.has(clientMsgId)) groups.add(groupId)
        continue
      }
      const outcome = await this.send(row)
      if (outcome === 'cutOff') return false
      if (outcome === 'settled') {
        goesOn = true
        // The server takes messages of this group, only never that one.
        if (stuck.has(groupId)) this.aside.add(stuck.get(groupId)!)
      }
      if (outcome === 'later' && row.attempts >= TRIES_ALONE && !stuck.has(groupId)) stuck.set(groupId, clientMsgId)
      else groups.add(groupId)
    }
    return goesOn
  }

  /** Whether it is to be sent by this person, now or later. */
  private isWaiting = ({ owner, state }: OutboxRow) => owner === this.session.owner && state !== 'failed'

  private isDue(row: OutboxRow): boolean {
    const wait = row.nextAttemptAt - this.phone.clock.now().getTime()
    return (
      // Nothing waits longer than that: the phone's clock has been put back.
      (wait <= 0 || wait > LONGEST_PAUSE_MS) &&
      this.phone.connectivity.kind !== 'none' &&
      // Its flags would look switched off, and the refusal would be final.
      (this.config.isSettled || !isPaperReview(row.metadata))
    )
  }

  /** "settled": others may follow at once; "later": the server has trouble; "cutOff": there is nobody to speak with. */
  private async send(row: OutboxRow): Promise<'settled' | 'later' | 'cutOff'> {
    const { clientMsgId } = row
    const { generation } = this.session
    const change = (values: Partial<OutboxRow>) => {
      const written = this.rows.change(clientMsgId, values)
      this.changed()
      return written
    }
    let result: ChatApiResult<ChatMessage>
    let isOurFault = false
    try {
      result = await this.sender.send(row, generation, {
        uploaded: (mediaIds) => change({ mediaIds }),
        sending: () => this.rows.show(clientMsgId, { state: 'sending' }),
      })
    } catch (error) {
      isOurFault = true
      result = { status: 0, code: String(error) }
    }
    if (result.value) {
      this.accept(clientMsgId, result.value)
      return 'settled'
    }
    const isCutOff = !isOurFault && mayStillSucceed(result) && (await this.isCutOff(result, generation))
    const latest = this.rows.all.get(clientMsgId)
    if (!latest) return 'settled'
    void change((isCutOff ? afterCut : afterFailure)(latest, result, this.phone.clock.now().getTime()))
    // What this phone can't prepare, and a file too large for the line, hold up nobody.
    if (isOurFault || result.code === 'upload_timeout') this.aside.add(clientMsgId)
    if (isCutOff) return 'cutOff'
    return isOurFault || !mayStillSucceed(result) ? 'settled' : 'later'
  }

  private async isCutOff({ status }: ChatApiResult<unknown>, generation: number): Promise<boolean> {
    const { connectivity } = this.phone
    if (generation !== this.session.generation || connectivity.kind === 'none') return true
    // Many a phone shows a network that leads nowhere.
    return status === 0 && !(await connectivity.reachable())
  }

  private accept(clientMsgId: string, message: ChatMessage) {
    // In one step, or the message would be on the screen twice, or not at all, for a moment.
    runInAction(() => {
      void this.remove(clientMsgId, 'sent')
      for (const listener of this.sentListeners) listener(message)
    })
  }

  private async remove(clientMsgId: string, why: 'sent' | 'discarded'): Promise<void> {
    const row = this.rows.all.get(clientMsgId)
    const remove = () => this.rows.remove(clientMsgId, why)
    let removing = remove()
    this.changed()
    // Until the disk knows, a restart sends it again, and needs its files for that.
    while (!(await removing)) {
      await this.phone.clock.wait(WRITE_AGAIN_MS)
      // The same message has been given again after it was discarded.
      if (this.rows.all.has(clientMsgId)) return
      removing = remove()
    }
    await this.files.release(row?.localPaths ?? [], clientMsgId)
  }

  private changed() {
    runInAction(() => {
      this.changes += 1
    })
  }

  private async sweepFiles(): Promise<void> {
    const waiting = await this.rows.idsOfAllWindows()
    const hasGone = async (id: string) => (await this.rows.knows(id)) && !this.rows.all.has(id)
    if (waiting) await this.files.sweep(waiting, hasGone)
  }
}
