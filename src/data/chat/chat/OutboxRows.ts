import { observable, reaction, runInAction } from 'mobx'
import { KeyedQueue } from '#core/async/KeyedQueue.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { PuraniAppSafai } from '#core/session/PuraniAppSafai.ts'
import { DAY_MS } from '#core/time/businessDay.ts'
import type { BoxValue } from '#platform/boxes/Boxes.ts'
import type { Database, DatabaseForm } from '#platform/database/Databases.ts'
import type { Platform } from '#platform/Platform.ts'
import { type OutboxRow, readStoredRow, storeRow } from './OutboxRow.ts'

const NAME = 'brevanto_chat.db'
const SENT_KEPT_MS = 7 * DAY_MS
const LOOK_FOR_CLOSED_WINDOWS_MS = 30_000

const FORM: DatabaseForm = {
  version: 3,
  create: [
    `CREATE TABLE chat_outbox (
      client_msg_id TEXT PRIMARY KEY,
      group_id TEXT NOT NULL,
      body TEXT NOT NULL DEFAULT '',
      reply_to_id TEXT,
      media_local_paths TEXT NOT NULL DEFAULT '[]',
      media_ids TEXT NOT NULL DEFAULT '[]',
      state TEXT NOT NULL DEFAULT 'queued',
      attempts INTEGER NOT NULL DEFAULT 0,
      next_attempt_at INTEGER NOT NULL DEFAULT 0,
      last_error TEXT,
      created_at INTEGER NOT NULL,
      metadata TEXT NOT NULL DEFAULT '{}',
      owner TEXT NOT NULL DEFAULT ''
    )`,
    'CREATE INDEX idx_outbox_group ON chat_outbox (group_id, created_at)',
  ],
  upgrade: (from) => [
    ...(from < 2 ? ["ALTER TABLE chat_outbox ADD COLUMN metadata TEXT NOT NULL DEFAULT '{}'"] : []),
    "ALTER TABLE chat_outbox ADD COLUMN owner TEXT NOT NULL DEFAULT ''",
  ],
}

/**
 * The messages that wait in this window, each on the disk before it is seen here. One window holds the database; any
 * other one, or a phone whose database can't be opened, writes its rows to a box. When a window has closed, the holder
 * of the database takes over what it left there.
 */
export class OutboxRows extends InApp {
  /** By client id, oldest first. */
  readonly all = observable.map<string, OutboxRow>(undefined, { deep: false })
  private readonly phone: Platform = this.app.platform
  private readonly cleanUp = this.app.get(PuraniAppSafai)
  private readonly box = this.app.platform.boxes.open('chat_outbox')
  private readonly window: string = crypto.randomUUID()
  private readonly turns = new KeyedQueue()
  /** By this window: only the file tells of others. */
  private readonly sent = new Set<string>()
  /** The keys of the rows that lie in the box, by their client id. */
  private readonly boxed = new Map<string, string>()
  /** Closed windows whose locks this one holds: no other window sends their rows too. */
  private readonly held = new Set<string>()
  /** Of these closed windows it has taken over the rows. */
  private readonly inherited = new Set<string>()
  private database: Database | undefined
  private opening: Promise<void> | undefined
  /** Whether all that the file holds is known here. */
  private isLoaded = false
  /** Gone here, but not yet on the disk. */
  private leaving: { id: string; sql: string }[] = []
  private lastLeaving = Promise.resolve(true)

  open(): Promise<void> {
    this.opening ??= this.start()
    return this.opening
  }

  /** Whether this message has gone in the last days, or still waits. */
  async knows(id: string): Promise<boolean> {
    if (this.all.has(id) || this.sent.has(id)) return true
    if (!this.isInFile) return false
    const found = await this.database!.all('SELECT 1 FROM chat_outbox WHERE client_msg_id = ?', [id])
    return found.length > 0
  }

  /** Ends when they are on the disk, all of them or none. Only then they are in `all`. */
  async add(rows: readonly OutboxRow[]): Promise<void> {
    await this.inTurn(() => this.store(rows))
    this.take(rows)
  }

  /** For what a restart need not know. */
  show(id: string, values: Partial<OutboxRow>): void {
    const row = this.all.get(id)
    if (row) runInAction(() => this.all.set(id, { ...row, ...values }))
  }

  /** Seen at once. Ends when it is on the disk too; until then a restart finds the row as it was before. */
  async change(id: string, values: Partial<OutboxRow>): Promise<void> {
    this.show(id, values)
    await this.lazily(async () => {
      const latest = this.all.get(id)
      if (latest) await this.store([latest])
    })
  }

  /** Answers whether a restart would know it too. */
  remove(id: string, why: 'sent' | 'discarded'): Promise<boolean> {
    if (why === 'sent') this.sent.add(id)
    runInAction(() => this.all.delete(id))
    const sql =
      why === 'sent'
        ? "UPDATE chat_outbox SET state = 'sent' WHERE client_msg_id = ?"
        : 'DELETE FROM chat_outbox WHERE client_msg_id = ?'
    // Each write waits for the disk, and all texts that leave meanwhile can wait for the same one.
    if (this.leaving.push({ id, sql }) === 1) this.lastLeaving = this.lazily(() => this.writeLeaving())
    return this.lastLeaving
  }

  /** What waits in any window. Only the holder of the database knows. */
  async idsOfAllWindows(): Promise<ReadonlySet<string> | undefined> {
    if (!this.isLoaded) return undefined
    const elsewhere = (await this.box.keys()).map((key) => key.slice(key.indexOf('/') + 1))
    return new Set([...this.all.keys(), ...elsewhere])
  }

  private get isInFile(): boolean {
    return this.database?.kept === 'file'
  }

  private async store(rows: readonly OutboxRow[]): Promise<void> {
    if (this.isInFile) return this.database!.batch(rows.map(storeRow))
    const keyOf = (id: string) => this.boxed.get(id) ?? `${this.window}/${id}`
    const entries = rows.map((row) => ({ id: row.clientMsgId, key: keyOf(row.clientMsgId), text: JSON.stringify(row) }))
    await this.box.putAll(Object.fromEntries(entries.map(({ key, text }) => [key, text])))
    for (const { id, key } of entries) this.boxed.set(id, key)
  }

  private async unbox(ids: readonly string[]): Promise<void> {
    const keys = ids.flatMap((id) => this.boxed.get(id) ?? [])
    if (keys.length) await this.box.putAll(Object.fromEntries(keys.map((key) => [key, undefined])))
    for (const id of ids) this.boxed.delete(id)
  }

  private async writeLeaving(): Promise<void> {
    const gone = this.leaving
    this.leaving = []
    await this.unbox(gone.map(({ id }) => id))
    if (this.isInFile) await this.database!.batch(gone.map(({ id, sql }) => [sql, [id]]))
  }

  private take(rows: readonly OutboxRow[]) {
    runInAction(() => {
      for (const row of rows) if (!this.all.has(row.clientMsgId)) this.all.set(row.clientMsgId, row)
    })
  }

  private async start(): Promise<void> {
    const { clock, locks } = this.phone
    this.database = await this.openDatabase()
    // While this is held, nobody takes this window's rows away.
    if (!this.isInFile) await locks.tryHold(lockOf(this.window))
    await this.takeOver()
    reaction(
      () => this.isInFile,
      () => void this.takeOver(),
    )
    clock.every(LOOK_FOR_CLOSED_WINDOWS_MS, () => void this.takeOver())
  }

  private async openDatabase(): Promise<Database | undefined> {
    try {
      if (!(await this.cleanUp.kholneSePehle(`db:${NAME}`, true))) return undefined
      return await this.phone.database.open(NAME, FORM)
    } catch (error) {
      AppLogger.error('The outbox works without its database', error)
      return undefined
    }
  }

  /** Tried again until it succeeds: a phone may be too full, or too busy, for a moment. */
  private async takeOver(): Promise<void> {
    if (this.isInFile && !this.isLoaded) await this.lazily(() => this.load())
    await this.lazily(() => this.takeOverBoxes())
  }

  private async load(): Promise<void> {
    const stored = await this.database!.all("SELECT * FROM chat_outbox WHERE state != 'sent' ORDER BY created_at")
    this.take(stored.map(readStoredRow))
    this.isLoaded = true
    void this.lazily(() => this.forgetOld())
  }

  private async forgetOld(): Promise<void> {
    const before = this.phone.clock.now().getTime() - SENT_KEPT_MS
    await this.database!.run("DELETE FROM chat_outbox WHERE state = 'sent' AND created_at < ?", [before])
  }

  private async takeOverBoxes(): Promise<void> {
    const windows = new Set((await this.box.keys()).map((key) => key.split('/')[0]!))
    for (const window of windows) {
      if (window === this.window || this.inherited.has(window)) continue
      if (!this.held.has(window) && !(await this.phone.locks.tryHold(lockOf(window)))) continue
      this.held.add(window)
      const left = await this.box.withPrefix(`${window}/`)
      this.inherited.add(window)
      // Seen and sent from now on: a full phone may refuse to write them anywhere else.
      this.take(left.flatMap(([key, value]) => this.inherit(key, value) ?? []))
    }
    if (this.isInFile) await this.moveToFile()
  }

  private inherit(key: string, value: BoxValue): OutboxRow | undefined {
    const row = readLeftRow(value)
    if (row) this.boxed.set(row.clientMsgId, key)
    return row
  }

  private async moveToFile(): Promise<void> {
    const rows = [...this.boxed.keys()].flatMap((id) => this.all.get(id) ?? [])
    if (!rows.length) return
    await this.store(rows)
    await this.unbox(rows.map(({ clientMsgId }) => clientMsgId))
  }

  private inTurn = <T>(step: () => Promise<T>): Promise<T> => this.turns.run('rows', step)

  /** For what the next start would only repeat: a failure is written down and stops nobody. Answers whether it is done. */
  private lazily(step: () => Promise<void>): Promise<boolean> {
    return this.inTurn(step).then(
      () => true,
      (error) => {
        AppLogger.error('The outbox could not be written', error)
        return false
      },
    )
  }
}

const lockOf = (window: string) => `chat outbox of ${window}`

function readLeftRow(value: BoxValue): OutboxRow | undefined {
  try {
    return JSON.parse(String(value)) as OutboxRow
  } catch {
    return undefined
  }
}
