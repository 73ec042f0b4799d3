import { DAY_MS } from '#core/time/businessDay.ts'
import type { Database, DatabaseForm, SqlStatement, SqlValue } from '#platform/database/Databases.ts'
import type { Platform } from '#platform/Platform.ts'
import type { App } from '../App.ts'
import { whenIdle } from '../async/whenIdle.ts'
import { InApp } from '../InApp.ts'
import { PuraniAppSafai } from '../session/PuraniAppSafai.ts'
import { localTime } from '../time/wireTime.ts'

const NAME = 'brevanto_logs.db'
const WRITE_EVERY_MS = 500
const KEPT_MS = 7 * DAY_MS
const BATCH = 50
/** A fault that comes again and again would fill the phone within the seven days. */
const MOST_LINES = 20_000
const MOST_CALLS = 1000
/** So many are written before old ones are looked for again. */
const TIDY_AFTER = 1000

const TABLES = {
  log_entries: `id TEXT PRIMARY KEY, timestamp TEXT NOT NULL, level TEXT NOT NULL, tag TEXT NOT NULL,
    message TEXT NOT NULL, stack_trace TEXT, session_id TEXT NOT NULL, metadata TEXT, is_synced INTEGER DEFAULT 0,
    synced_at TEXT, created_at TEXT NOT NULL`,
  sessions: `id TEXT PRIMARY KEY, started_at TEXT NOT NULL, ended_at TEXT, device_id TEXT NOT NULL, device_model TEXT,
    os_version TEXT, app_version TEXT NOT NULL, user_id TEXT, tenant_id TEXT, log_count INTEGER DEFAULT 0,
    error_count INTEGER DEFAULT 0, screens_visited TEXT DEFAULT '[]'`,
  network_requests: `id TEXT PRIMARY KEY, log_entry_id TEXT, method TEXT NOT NULL, url TEXT NOT NULL,
    status_code INTEGER, duration_ms INTEGER, request_headers TEXT, request_body TEXT, response_headers TEXT,
    response_body TEXT, error_message TEXT, timestamp TEXT NOT NULL, session_id TEXT,
    FOREIGN KEY (log_entry_id) REFERENCES log_entries(id)`,
}
type Table = keyof typeof TABLES
type Row = Readonly<Record<string, SqlValue>>

const FORM: DatabaseForm = {
  version: 2,
  create: [
    ...Object.entries(TABLES).map(([table, columns]) => `CREATE TABLE ${table} (${columns})`),
    'CREATE INDEX idx_log_timestamp ON log_entries(timestamp)',
    'CREATE INDEX idx_log_level ON log_entries(level)',
    'CREATE INDEX idx_log_tag ON log_entries(tag)',
    'CREATE INDEX idx_log_session ON log_entries(session_id)',
    'CREATE INDEX idx_log_synced ON log_entries(is_synced)',
    'CREATE INDEX idx_session_started ON sessions(started_at)',
    'CREATE INDEX idx_network_timestamp ON network_requests(timestamp)',
  ],
  upgrade: (from) => (from < 2 ? ['ALTER TABLE network_requests ADD COLUMN session_id TEXT'] : []),
  moveIn: async (memory, file) => {
    for (const table of Object.keys(TABLES) as Table[]) {
      for (const row of await memory.all<Row>(`SELECT * FROM ${table}`)) await file.run(...insertion(table, row))
    }
  },
}

/** Whose lines are meant: those of this session, of this person, and of nobody. */
export interface LogOwner {
  readonly sessionId: string
  readonly userId: string | undefined
}
// "+": by their session nearly all lines would be found, and then sorted by their time, for a handful of them.
export const OF_OWNER =
  '(+session_id = ? OR +session_id IN (SELECT id FROM sessions WHERE user_id IS NULL OR user_id = ?))'
const WAITING = `FROM log_entries WHERE is_synced = 0 AND ${OF_OWNER}`
export const valuesOf = ({ sessionId, userId }: LogOwner) => [sessionId, userId ?? null]

export interface LogRow {
  readonly id: string
  readonly timestamp: string
  readonly level: string
  readonly tag: string
  readonly message: string
  readonly stack_trace: string | null
  readonly metadata: string | null
}

/** The log's tables. What is written goes to the disk twice a second at most; nothing here fails towards the writer. */
export class LogDatabase extends InApp {
  private readonly phone: Platform
  private readonly clock = this.app.platform.clock
  private readonly cleanUp = this.app.get(PuraniAppSafai)
  private opening: Promise<Database> | undefined
  private waiting: SqlStatement[] = []
  private readonly unmade = new Set<() => void>()
  private untidied = 0
  private cancelWrite: (() => void) | undefined

  constructor(app: App) {
    super(app)
    this.phone = app.platform
    app.platform.lifecycle.onLeaving(() => void this.flush())
  }

  /** Rejects when there is no database, also none in memory. */
  open(): Promise<Database> {
    this.opening ??= this.openOnce()
    return this.opening
  }

  insert = (table: Table, row: Row): void => this.write(...insertion(table, row))

  /** For a row that takes a while to make. */
  insertLater(table: Table, make: () => Row): void {
    const insert = () => {
      if (this.unmade.delete(insert)) this.insert(table, make())
    }
    this.unmade.add(insert)
    whenIdle(insert)
  }

  write(sql: string, values: readonly SqlValue[] = []): void {
    this.waiting.push([sql, values])
    this.cancelWrite ??= this.clock.after(WRITE_EVERY_MS, () => void this.writeMade())
  }

  /** Lines that can't be written are lost: kept for another try, they would pile up on a full phone. */
  async flush(): Promise<void> {
    for (const insert of this.unmade) insert()
    await this.writeMade()
  }

  private async writeMade(): Promise<void> {
    this.cancelWrite?.()
    this.cancelWrite = undefined
    const statements = this.waiting
    this.waiting = []
    if (statements.length === 0) return
    this.untidied += statements.length
    try {
      const database = await this.open()
      await database.batch(statements)
      if (this.untidied >= TIDY_AFTER) await this.tidy(database)
    } catch {}
  }

  /** What lies in memory belongs to a second window, or stands beside another server's data: it is never sent. */
  async countWaiting(owner: LogOwner): Promise<number> {
    const database = await this.flushed()
    if (database.kept === 'memory') return 0
    const [row] = await database.all<{ count: number }>(`SELECT COUNT(*) AS count ${WAITING}`, valuesOf(owner))
    return row?.count ?? 0
  }

  /** Oldest first. */
  async nextWaiting(owner: LogOwner): Promise<readonly LogRow[]> {
    const database = await this.flushed()
    if (database.kept === 'memory') return []
    return database.all<LogRow>(`SELECT * ${WAITING} ORDER BY timestamp, rowid LIMIT ${BATCH}`, valuesOf(owner))
  }

  async markSent(ids: readonly string[]): Promise<void> {
    const sql = `UPDATE log_entries SET is_synced = 1, synced_at = ? WHERE id IN (${ids.map(() => '?').join()})`
    await (await this.open()).run(sql, [localTime(this.clock.now()), ...ids])
  }

  async clearAll(): Promise<void> {
    await (await this.flushed()).batch([
      ['DELETE FROM network_requests'],
      ['DELETE FROM log_entries'],
      ['DELETE FROM sessions'],
    ])
  }

  /** With all that was written until now. */
  async flushed(): Promise<Database> {
    await this.flush()
    return this.open()
  }

  private async openOnce(): Promise<Database> {
    const isOurs = await this.cleanUp.kholneSePehle(`db:${NAME}`, true)
    const database = await (isOurs ? this.phone.database.open(NAME, FORM) : this.phone.database.openInMemory(FORM))
    await this.tidy(database).catch(() => {})
    return database
  }

  private async tidy(database: Database): Promise<void> {
    this.untidied = 0
    const before = [localTime(new Date(this.clock.now().getTime() - KEPT_MS))]
    const tooMany = 'rowid <= (SELECT MAX(rowid) FROM'
    await database.batch([
      [`DELETE FROM network_requests WHERE timestamp < ? OR ${tooMany} network_requests) - ${MOST_CALLS}`, before],
      [`DELETE FROM log_entries WHERE timestamp < ? OR ${tooMany} log_entries) - ${MOST_LINES}`, before],
      ['DELETE FROM sessions WHERE started_at < ?', before],
    ])
  }
}

function insertion(table: Table, row: Row): [sql: string, values: SqlValue[]] {
  const names = Object.keys(row)
  const sql = `INSERT OR REPLACE INTO ${table} (${names.join()}) VALUES (${names.map(() => '?').join()})`
  return [sql, Object.values(row)]
}
