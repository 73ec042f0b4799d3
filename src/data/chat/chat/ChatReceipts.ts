/*
 * Reports, for one open group, what others have written as delivered or read, and fetches how far
 * the user's own messages have come. Each noted message feeds waiting sets of ids; marking as read
 * moves the unseen ones over and also sends the highest synced seq. A timer empties the sets in
 * batches, one request at a time. After each request the code asks again whether the screen is
 * still current, so a late answer changes nothing once it has closed.
 */
import { makeObservable, observable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import { InApp } from '#core/InApp.ts'
import { sameJson } from '#core/json/sameJson.ts'
import { ChatApi, mayStillSucceed } from './ChatApi.ts'
import type { ChatGroup, ChatMember } from './ChatGroup.ts'
import { ChatGroupsController } from './ChatGroupsController.ts'
import type { ChatMessage } from './ChatMessage.ts'
import type { ChatMessageStatus } from './ChatMessageStatus.ts'
import { markRead, messageStatuses, RECEIPTS_AT_ONCE, receiptsRoster, reportReceipts } from './receiptCalls.ts'

const FIRST_MS = 150
const NEXT_MS = 100
const AFTER_FAILURE_MS = 5000

interface ReceiptsOf {
  readonly group: Pick<ChatGroup, 'id' | 'lastReadSeq'>
  readonly me: string
  /** false once the screen has closed or somebody else has signed in. */
  isCurrent(): boolean
  /** Whether the newest messages are before the user's eyes. */
  isSeen(): boolean
  /** Up to here nothing is missing. */
  syncedSeq(): number
  /** The user's own messages, newest first. */
  ownMessages(most: number): readonly ChatMessage[]
}

/** Tells the group what has arrived and been read here, and learns how far the others are. */
export class ChatReceipts extends InApp {
  roster: readonly ChatMember[] = []
  /** By message id. */
  readonly statuses = observable.map<string, ChatMessageStatus>(undefined, { deep: false })
  /**
   * Rises when the server has confirmed a seq, so after a failed call the next one tries the same
   * seq again.
   */
  lastReadSent: number
  private readonly of: ReceiptsOf
  private readonly api = this.app.get(ChatApi)
  private readonly groups = this.app.get(ChatGroupsController)
  private readonly clock = this.app.platform.clock
  private readonly lifecycle = this.app.platform.lifecycle
  private readonly refreshing = new SingleFlight<'statuses', void>()
  /** What others have written, in the order in which it came here. */
  private readonly unseen = new Set<string>()
  private readonly toRead = new Set<string>()
  private readonly toDeliver = new Set<string>()
  private readonly delivered = new Set<string>()
  private readonly read = new Set<string>()
  private readInFlight = false
  private isFlushing = false
  private cancelFlush: (() => void) | undefined
  private cancelRefresh: (() => void) | undefined

  constructor(app: App, of: ReceiptsOf) {
    super(app)
    this.of = of
    this.lastReadSent = of.group.lastReadSeq
    makeObservable(this, { roster: observableRef })
  }

  /** Called for every message that the group holds or replaces. */
  note({ id, seq, hidden, senderId }: ChatMessage): void {
    if (hidden) {
      for (const waiting of [this.unseen, this.toRead, this.toDeliver]) waiting.delete(id)
    } else if (senderId === this.of.me) {
      if (seq > 0) this.refreshSoon()
    } else {
      // The same message can be noted again, so ids already confirmed are left out here and below,
      // or each replacement would be reported anew.
      if (!this.read.has(id)) this.unseen.add(id)
      if (seq > 0 && !this.delivered.has(id)) {
        this.toDeliver.add(id)
        this.flushSoon(FIRST_MS)
      }
    }
  }

  async markRead(): Promise<void> {
    const seq = this.of.syncedSeq()
    if (!this.of.isCurrent() || seq === 0 || this.lifecycle.state !== 'front' || !this.of.isSeen()) return
    // Done before the check for a running call: ids that come up meanwhile are still reported,
    // even if the seq has to wait.
    for (const id of this.unseen) this.toRead.add(id)
    this.unseen.clear()
    this.flushSoon(FIRST_MS)
    if (this.readInFlight || this.lastReadSent >= seq) return
    this.readInFlight = true
    const result = await markRead(this.api, this.of.group.id, seq)
    this.readInFlight = false
    if (!result.value || !this.of.isCurrent()) return
    this.lastReadSent = seq
    this.groups.noteRead(this.of.group.id, seq)
    // Calls made during the request returned at once. If seq 40 was sent and 43 is synced by now,
    // this round sends 43.
    if (this.of.syncedSeq() > seq) await this.markRead()
  }

  refreshSoon(): void {
    // A timer that is already running stays as it is, so many messages in a row cause one request
    // and can't keep postponing it.
    this.cancelRefresh ??= this.clock.after(FIRST_MS, () => {
      this.cancelRefresh = undefined
      void this.refreshStatuses()
    })
  }

  refreshStatuses(): Promise<void> {
    return this.refreshing.run('statuses', async () => {
      // What was to come soon comes now. An answer that is on its way already wouldn't know of it.
      this.cancelRefresh?.()
      this.cancelRefresh = undefined
      const ids = this.of.ownMessages(RECEIPTS_AT_ONCE).map(({ id }) => id)
      if (!ids.length || !this.of.isCurrent()) return
      const { value } = await messageStatuses(this.api, this.of.group.id, ids)
      if (!value || !this.of.isCurrent()) return
      runInAction(() => {
        for (const status of value) {
          // The map compares by reference, so an equal but new object would wake its observers for
          // nothing.
          if (!sameJson(status, this.statuses.get(status.messageId))) this.statuses.set(status.messageId, status)
        }
      })
    })
  }

  async refreshRoster(): Promise<void> {
    const { value } = await receiptsRoster(this.api, this.of.group.id)
    if (!this.of.isCurrent()) return
    if (value && !sameJson(value, this.roster)) {
      runInAction(() => {
        this.roster = value
      })
    }
    await this.refreshStatuses()
  }

  stop(): void {
    this.cancelFlush?.()
    this.cancelRefresh?.()
  }

  private flushSoon(ms: number) {
    // While a batch is under way no timer is set; the flush plans the next one itself. A pending
    // pause after a failure isn't shortened by new messages either.
    if (this.isFlushing || (!this.toRead.size && !this.toDeliver.size)) return
    this.cancelFlush ??= this.clock.after(ms, () => {
      this.cancelFlush = undefined
      void this.flush()
    })
  }

  private async flush(): Promise<void> {
    const state = this.toRead.size ? 'read' : 'delivered'
    // Read goes first, since a confirmed read also settles the delivery of the same id below.
    const chosen = this.toRead.size ? this.toRead : this.toDeliver
    const batch = [...chosen].slice(0, RECEIPTS_AT_ONCE)
    if (!batch.length || !this.of.isCurrent()) return
    this.isFlushing = true
    const result = await reportReceipts(this.api, this.of.group.id, batch, state)
    this.isFlushing = false
    if (!this.of.isCurrent()) return
    const isDone = result.value === true
    for (const id of batch) {
      // When a later try may succeed, the whole batch stays in its set. After a final refusal the
      // ids are dropped, but not remembered as reported.
      if (!isDone && mayStillSucceed(result)) break
      chosen.delete(id)
      if (isDone || result.status === 404) this.toDeliver.delete(id)
      if (isDone) this.delivered.add(id)
      if (isDone && state === 'read') this.read.add(id)
    }
    // The next batch follows 100 ms after a success, 150 ms after a 404 and 5 seconds after any
    // other failure.
    this.flushSoon(isDone ? NEXT_MS : result.status === 404 ? FIRST_MS : AFTER_FAILURE_MS)
  }
}
