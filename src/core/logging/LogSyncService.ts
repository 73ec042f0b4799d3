/*
 * Sends waiting log lines to the server one batch at a time and marks them as sent once the server
 * has accepted them. A timer, the number of waiting lines, a change of session and a call by hand
 * all lead to `run`, which lets one try through at a time and plans the next. `status` is both
 * what observers see and the lock for this, so it has to leave "syncing" on every path. The count
 * of waiting lines is kept in memory between tries and taken afresh from the database after each
 * batch.
 */
import { makeObservable, observable, observableRef, runInAction } from 'mobx'
import type { Platform } from '#platform/Platform.ts'
import type { App } from '../App.ts'
import { InApp } from '../InApp.ts'
import { isJsonObject } from '../json/JsonFields.ts'
import { ServerTransport } from '../server/ServerTransport.ts'
import { readDateTime } from '../time/readTime.ts'
import { localTime } from '../time/wireTime.ts'
import { LogDatabase, type LogRow } from './LogDatabase.ts'
import { SessionManager } from './SessionManager.ts'

export const LOG_UPLOAD = '/api/logs/batch'

const EVERY_MS = 300_000
const ENOUGH = 100
const NEXT_BATCH_MS = 5000
const AGAIN_MS = 30_000
const MOST_TRIES = 3

type SyncStatus = 'idle' | 'syncing' | 'success' | 'failed' | 'offline'

/** Brings the log to the server, in batches: every five minutes, and when a hundred lines wait. */
export class LogSyncService extends InApp {
  status: SyncStatus = 'idle'
  lastSync: Date | undefined = undefined
  /** By itself. `syncNow` always sends. */
  enabled: boolean
  wifiOnly: boolean
  private readonly phone: Platform
  private readonly session = this.app.session
  private readonly server = this.app.get(ServerTransport)
  private readonly database = this.app.get(LogDatabase)
  private readonly sessions = this.app.get(SessionManager)
  private waiting = 0
  /** With so many waiting lines the next try begins by itself. */
  private enough = ENOUGH
  private failures = 0
  /**
   * Does nothing until a follow-up is planned, so `run` can call it without asking.
   */
  private cancelNext = () => {}

  constructor(app: App) {
    super(app)
    const { preferences } = app.platform
    this.phone = app.platform
    // Without a stored choice syncing is on and mobile data is allowed: only the exact texts
    // "false" and "true" change that.
    this.enabled = preferences.getString('log_sync_enabled') !== 'false'
    this.wifiOnly = preferences.getString('log_sync_wifi_only') === 'true'
    this.lastSync = readDateTime(preferences.getString('log_last_sync', ''))
    makeObservable(this, { status: observable, lastSync: observableRef, enabled: observable, wifiOnly: observable })
  }

  start(): void {
    this.phone.clock.every(EVERY_MS, () => this.enabled && void this.run())
    // Of the lines that wait, others are meant now.
    this.session.onChange(() => void this.startAnew())
    void this.startAnew()
  }

  /** One more line waits. */
  noteLine(): void {
    // Counted here without asking the database, which would be a query for every line; `recount`
    // puts the number right later.
    this.waiting += 1
    this.checkAndSync()
  }

  private checkAndSync(): void {
    if (this.enabled && this.waiting >= this.enough && this.status !== 'syncing') void this.run()
  }

  /** Answers whether all went well, also when there was nothing to send. */
  syncNow = (): Promise<boolean> => this.run(true)

  setEnabled(enabled: boolean): void {
    runInAction(() => {
      this.enabled = enabled
    })
    this.phone.preferences.setString('log_sync_enabled', String(enabled))
  }

  setWifiOnly(wifiOnly: boolean): void {
    runInAction(() => {
      this.wifiOnly = wifiOnly
    })
    this.phone.preferences.setString('log_sync_wifi_only', String(wifiOnly))
  }

  private async startAnew(): Promise<void> {
    // Failures of the session before don't shorten the retries of this one.
    this.failures = 0
    await this.recount().catch(() => {})
    this.checkAndSync()
  }

  private async recount(): Promise<void> {
    this.waiting = await this.database.countWaiting(this.sessions.owner)
    this.enough = ENOUGH
  }

  /** What was begun by hand goes on by itself to its end, also while the rest is switched off. */
  private async run(isByHand = false): Promise<boolean> {
    // The second of two overlapping calls ends here with false, and would otherwise read and send
    // the same unmarked rows.
    if (this.status === 'syncing') return false
    const { kind } = this.phone.connectivity
    if (kind === 'none') this.become('offline')
    // Neither case counts as a failure or plans a retry, and a follow-up planned earlier stays in
    // place.
    if (kind === 'none' || (this.wifiOnly && kind === 'mobile')) return false
    this.become('syncing')
    // This try takes the place of the planned one; without it two chains of follow-ups could run
    // side by side.
    this.cancelNext()
    try {
      const isDone = await this.sendNext()
      this.failures = 0
      this.become('success')
      // With 120 lines waiting and batches of 50, three runs five seconds apart send 50, 50 and
      // 20.
      if (!isDone) this.runAfter(NEXT_BATCH_MS, isByHand)
      return true
    } catch {
      this.failures += 1
      // After a failure with 130 waiting, new lines start a try only at 230. With the limit left
      // at 100, each further line would start one at once.
      this.enough = this.waiting + ENOUGH
      this.become('failed')
      // The retries come after 30 and then 60 seconds. The third failure in a row plans none, and
      // the next try is left to the other triggers.
      if (this.failures < MOST_TRIES) this.runAfter(AGAIN_MS * this.failures, isByHand)
      return false
    }
  }

  private runAfter(ms: number, isByHand: boolean) {
    // The switch is read when the time is up, so switching off also stops a follow-up that was
    // already planned.
    this.cancelNext = this.phone.clock.after(ms, () => (isByHand || this.enabled) && void this.run(isByHand))
  }

  /** Answers whether nothing is left. */
  private async sendNext(): Promise<boolean> {
    // Taken before the rows are read, so that `send` can tell whether the session changed in
    // between and these rows are another's.
    const { generation } = this.session
    const rows = await this.database.nextWaiting(this.sessions.owner)
    if (rows.length > 0) {
      await this.send(rows, generation)
      // Reached only when `send` didn't throw. Should marking fail, the rows still wait and go out
      // again with the same ids.
      await this.database.markSent(rows.map(({ id }) => id))
    }
    const now = this.phone.clock.now()
    runInAction(() => {
      this.lastSync = now
    })
    this.phone.preferences.setString('log_last_sync', localTime(now))
    // Counted anew instead of subtracting the batch, since lines may have been added while it was
    // under way.
    await this.recount()
    return this.waiting === 0
  }

  private async send(rows: readonly LogRow[], generation: number): Promise<void> {
    const token = await this.session.getToken()
    // The throw ends in `run` as a failed try, and the rows stay unsent.
    if (!token || generation !== this.session.generation) throw new Error('Nobody is signed in')
    const reply = await this.server.send({
      method: 'POST',
      path: LOG_UPLOAD,
      json: {
        batch_id: `batch-${this.phone.clock.now().getTime()}`,
        device: this.sessions.device,
        session: this.sessions.info,
        logs: rows.map(uploaded),
      },
      // With these a refusal signs nobody out.
      credentials: { token, tenantId: this.session.getTenantId() },
      generation,
      headSeconds: 30,
      once: true,
    })
    if (!reply.answered || reply.status < 200 || reply.status > 299) throw new Error('Backend returned failure')
  }

  private become(status: SyncStatus) {
    // Mostly called after an `await`, where MobX no longer counts the code as part of an action.
    runInAction(() => {
      this.status = status
    })
  }
}

function uploaded({ id, timestamp, level, tag, message, stack_trace, metadata }: LogRow) {
  const details = metadata === null ? undefined : detailsOf(metadata)
  return {
    id,
    timestamp,
    level,
    tag,
    message,
    stack_trace: stack_trace ?? undefined,
    screen_name: details?.screen ?? details?.screen_name,
    metadata: details,
  }
}

/**
 * Never throws, so one unreadable row can't hold up its whole batch: `{"a":` is sent as `{ raw:
 * '{"a":' }`.
 */
function detailsOf(text: string): Readonly<Record<string, unknown>> {
  try {
    const json: unknown = JSON.parse(text)
    if (isJsonObject(json)) return json
  } catch {}
  return { raw: text }
}
