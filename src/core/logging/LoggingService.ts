import { InApp } from '../InApp.ts'
import { localTime } from '../time/wireTime.ts'
import type { LogLevel } from './DebugLogService.ts'
import { LogDatabase } from './LogDatabase.ts'
import { LogSyncService } from './LogSyncService.ts'
import { PrivacyFilter } from './PrivacyFilter.ts'
import { SessionManager } from './SessionManager.ts'

type Details = Readonly<Record<string, unknown>>

interface Line {
  readonly id: string
  readonly timestamp: Date
  readonly level: LogLevel
  readonly tag: string
  readonly message: string
  readonly stackTrace?: string | undefined
  readonly metadata?: Details | undefined
  readonly sessionId: string
}

interface Wanted {
  readonly level?: LogLevel | undefined
  readonly tag?: string | undefined
  /** Part of a message or a tag, in any case. */
  readonly search?: string | undefined
}

const MOST_RECENT = 200

/**
 * What the app did, for support to read from afar. Nothing in it names a person or opens an account. No call fails, and
 * before `init` has ended none does anything.
 */
export class LoggingService extends InApp {
  private readonly clock = this.app.platform.clock
  private readonly database = this.app.get(LogDatabase)
  private readonly sessions = this.app.get(SessionManager)
  private readonly upload = this.app.get(LogSyncService)
  private readonly listeners = new Set<(line: Line) => void>()
  private recent: readonly Line[] = []
  private beginning: Promise<void> | undefined
  private isReady = false

  /** Without a database nothing is logged until the next start. */
  init(): Promise<void> {
    this.beginning ??= this.begin().catch(() => {})
    return this.beginning
  }

  info(tag: string, message: string, details?: Details): void {
    this.add('info', tag, message, details)
  }

  /** The text of `exception` follows the message, and its stack is kept. */
  error(tag: string, message: string, details?: Details, exception?: unknown): void {
    const text = exception === undefined ? message : String(exception)
    const stack = exception instanceof Error ? exception.stack : undefined
    this.add('error', tag, text === message ? message : `${message}: ${text}`, details, stack)
  }

  logNavigation(from: string, to: string): void {
    this.info('Navigation', `${from} → ${to}`, { from, to })
    this.sessions.trackScreen(to)
  }

  /** Oldest first, 200 at most. */
  getRecentLogs({ level, tag, search = '' }: Wanted = {}): Line[] {
    const has = (text: string) => text.toLowerCase().includes(search.toLowerCase())
    return this.recent.filter(
      (line) => (!level || line.level === level) && (!tag || line.tag === tag) && (has(line.message) || has(line.tag)),
    )
  }

  /** Hears each new line. */
  onLine(listener: (line: Line) => void): () => void {
    this.listeners.add(listener)
    return () => void this.listeners.delete(listener)
  }

  async clearAllLogs(): Promise<void> {
    await this.database.clearAll()
    this.sessions.startSession()
    this.recent = []
    this.info('LoggingService', 'All logs cleared')
  }

  private async begin() {
    await this.database.open()
    await this.sessions.begin()
    this.upload.start()
    this.isReady = true
    this.info('LoggingService', 'Logging service initialized')
    this.info('LoggingService', `Session: ${this.sessions.owner.sessionId}`)
    this.info('LoggingService', `Device: ${this.sessions.device.model}`)
  }

  private add(level: LogLevel, tag: string, message: string, details?: Details, stack?: string): void {
    if (!this.isReady) return
    try {
      const line: Line = {
        id: crypto.randomUUID(),
        timestamp: this.clock.now(),
        level,
        tag,
        message: PrivacyFilter.sanitizeLine(message),
        // A browser begins it with the message.
        stackTrace: stack && PrivacyFilter.sanitizeLine(stack),
        metadata: details && PrivacyFilter.sanitizeMap(details),
        sessionId: this.sessions.owner.sessionId,
      }
      this.recent = [...this.recent.slice(1 - MOST_RECENT), line]
      this.database.insert('log_entries', rowOf(line))
      this.upload.noteLine()
      for (const listener of this.listeners) listener(line)
    } catch {
      // An error about a line would be the next line, without end.
    }
  }
}

function rowOf({ id, timestamp, level, tag, message, stackTrace, metadata, sessionId }: Line) {
  const time = localTime(timestamp)
  const details = metadata ? JSON.stringify(metadata) : null
  const what = { level, tag, message, stack_trace: stackTrace ?? null, metadata: details }
  return { id, timestamp: time, ...what, session_id: sessionId, created_at: time }
}
