/*
 * Reads the logged lines, calls and sessions from the phone's database for the present owner. The
 * methods share two pieces: #where turns a filter into SQL with its values, and #all runs a query
 * once the database is ready. The owner is asked for anew with each query, so the same reader
 * answers for the next person after a change of sign-in. It keeps no results, so paging and
 * caching are left to the caller.
 */
import { InApp } from '#core/InApp.ts'
import type { LogEntry, LogLevel } from '#core/logging/DebugLogService.ts'
import { LogDatabase, OF_OWNER, valuesOf } from '#core/logging/LogDatabase.ts'
import { SessionManager } from '#core/logging/SessionManager.ts'
import { readDateTime } from '#core/time/readTime.ts'
import type { SqlValue } from '#platform/database/Databases.ts'

export interface LineFilter {
  readonly level?: LogLevel | undefined
  /** The whole tag. */
  readonly tag?: string | undefined
  /** Part of a message or a tag, in any case. */
  readonly search: string
}

export interface LoggedCall {
  readonly id: string
  readonly method: string
  readonly url: string
  readonly status_code: number | null
  readonly duration_ms: number | null
  readonly timestamp: string
}

export interface CallDetails {
  readonly request_headers: string | null
  readonly request_body: string | null
  readonly response_headers: string | null
  readonly response_body: string | null
  readonly error_message: string | null
}

interface LoggedSession {
  readonly id: string
  readonly started_at: string
  readonly log_count: number
  readonly error_count: number
  readonly app_version: string | null
  readonly isCurrent: boolean
}

/**
 * A row as the database gives it; entryOf turns it into a LogEntry.
 */
interface Line {
  readonly timestamp: string
  readonly level: LogLevel
  readonly tag: string
  readonly message: string
  readonly stack_trace: string | null
}

/**
 * A timestamp that cannot be read becomes the beginning of 1970, so that one bad row does not
 * spoil the whole reading. A null stack trace becomes undefined.
 */
const entryOf = ({ timestamp, stack_trace, ...line }: Line): LogEntry => ({
  ...line,
  timestamp: readDateTime(timestamp) ?? new Date(0),
  stackTrace: stack_trace ?? undefined,
})

/** Shows on this phone what it has logged: of whoever is signed in, and from times when nobody was. */
export class LogReader extends InApp {
  readonly #database = this.app.get(LogDatabase)
  readonly #sessions = this.app.get(SessionManager)

  /** Oldest first. */
  async lines(filter: LineFilter, from: number, most: number): Promise<LogEntry[]> {
    const [where, values] = this.#where(filter)
    // rowid decides between lines with the same timestamp. Without it their order would be open,
    // and a line could stand on two pages or on none. The values follow the question marks:
    // filter, LIMIT, OFFSET.
    const rows = await this.#all<Line>(
      `SELECT timestamp, level, tag, message, stack_trace FROM log_entries WHERE ${where}
       ORDER BY timestamp, rowid LIMIT ? OFFSET ?`,
      [...values, most, from],
    )
    return rows.map(entryOf)
  }

  /** The newest, oldest first: to count up to them takes as long as to read them all. */
  async lastLines(filter: LineFilter, most: number): Promise<LogEntry[]> {
    const [where, values] = this.#where(filter)
    // Read backwards from the end and then turned round. Of 250 lines with most = 200, it gives
    // the 51st to the 250th, in the order in which lines() would give them.
    const rows = await this.#all<Line>(
      `SELECT timestamp, level, tag, message, stack_trace FROM log_entries WHERE ${where}
       ORDER BY timestamp DESC, rowid DESC LIMIT ?`,
      [...values, most],
    )
    return rows.map(entryOf).reverse()
  }

  async count(filter: LineFilter): Promise<number> {
    const [where, values] = this.#where(filter)
    const [row] = await this.#all<{ count: number }>(`SELECT COUNT(*) AS count FROM log_entries WHERE ${where}`, values)
    return row?.count ?? 0
  }

  /**
   * Levels without lines are missing from the result, so callers must take a missing one as 0.
   */
  async countsByLevel(): Promise<Partial<Record<LogLevel, number>>> {
    // The plus before level changes no value; in SQLite it keeps an index on that column from
    // being used for the grouping.
    const rows = await this.#all<{ level: LogLevel; count: number }>(
      `SELECT level, COUNT(*) AS count FROM log_entries WHERE ${OF_OWNER} GROUP BY +level`,
      this.#owner,
    )
    return Object.fromEntries(rows.map(({ level, count }) => [level, count]))
  }

  async tags(): Promise<string[]> {
    const rows = await this.#all<{ tag: string }>(
      `SELECT DISTINCT tag FROM log_entries WHERE ${OF_OWNER} ORDER BY tag`,
      this.#owner,
    )
    return rows.map(({ tag }) => tag)
  }

  /** Newest first, without their bodies: those are long. */
  calls = (): Promise<LoggedCall[]> =>
    this.#all<LoggedCall>(
      `SELECT id, method, url, status_code, duration_ms, timestamp FROM network_requests WHERE ${OF_OWNER}
       ORDER BY timestamp DESC, rowid DESC`,
      this.#owner,
    )

  async call(id: string): Promise<CallDetails | undefined> {
    const columns = 'request_headers, request_body, response_headers, response_body, error_message'
    // The owner is part of the condition, so an id that belongs to somebody else finds no row and
    // gives undefined.
    const sql = `SELECT ${columns} FROM network_requests WHERE id = ? AND ${OF_OWNER}`
    return (await this.#all<CallDetails>(sql, [id, ...this.#owner]))[0]
  }

  /** Newest first. An app that was killed never told its end: only the present one is known to run. */
  async sessions(): Promise<LoggedSession[]> {
    // Counted for each session row by itself. It ends inside its WHERE, so that the query below
    // can add the level to it and count only the errors.
    const count = 'SELECT COUNT(*) FROM log_entries WHERE session_id = sessions.id'
    // Has its own condition in place of OF_OWNER but takes the same values: the session's id
    // first, then the user. The present session is thus listed whoever it belongs to.
    const rows = await this.#all<Omit<LoggedSession, 'isCurrent'>>(
      `SELECT id, started_at, (${count}) AS log_count, (${count} AND level = 'error') AS error_count, app_version
       FROM sessions WHERE id = ? OR user_id IS NULL OR user_id = ? ORDER BY started_at DESC, rowid DESC`,
      this.#owner,
    )
    const { sessionId } = this.#sessions.owner
    return rows.map((row) => ({ ...row, isCurrent: row.id === sessionId }))
  }

  async syncCounts(): Promise<{ total: number; waiting: number }> {
    const total = await this.count({ search: '' })
    return { total, waiting: await this.#database.countWaiting(this.#sessions.owner) }
  }

  get #owner(): readonly SqlValue[] {
    return valuesOf(this.#sessions.owner)
  }

  #where({ level, tag, search }: LineFilter): [where: string, values: SqlValue[]] {
    // Conditions and values must grow in the same order, as each question mark takes the next
    // value. Level "error" with search "Shop" gives the owner's values, then "error", "shop",
    // "shop".
    const conditions = [OF_OWNER]
    // A copy, because the filter's values are pushed onto it.
    const values = [...this.#owner]
    if (level) {
      conditions.push('level = ?')
      values.push(level)
    }
    if (tag) {
      conditions.push('tag = ?')
      values.push(tag)
    }
    if (search) {
      // instr looks for the text as it is, so % and _ in a search are plain characters, as they
      // would not be with LIKE.
      conditions.push('(instr(lower(message), ?) OR instr(lower(tag), ?))')
      values.push(search.toLowerCase(), search.toLowerCase())
    }
    return [conditions.join(' AND '), values]
  }

  /**
   * The queries written in this class all pass through here, so none of them runs before flushed()
   * has handed over the database.
   */
  async #all<Row extends object>(sql: string, values: readonly SqlValue[]): Promise<Row[]> {
    return (await this.#database.flushed()).all<Row>(sql, values)
  }
}
