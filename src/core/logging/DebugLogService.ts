/*
 * Keeps a bounded list of entries, cleans each text before it is stored, and tells listeners about
 * the entry in the same call. Every way of writing ends in `log`, so the filter and the limit hold
 * for all of them. The list is replaced and never changed in place, and the views, counts and tags
 * are worked out from it on each read. The export joins such a view with a description of the
 * device, which is asked for once and then remembered.
 */
import type { App } from '../App.ts'
import { InApp } from '../InApp.ts'
import { formatDate } from '../time/dateText.ts'
import { PrivacyFilter } from './PrivacyFilter.ts'

/**
 * The levels, their type and their order in `LOG_LEVELS` all come from these keys, so a new level
 * is added here alone.
 */
const SYMBOLS = { debug: '🔍', info: 'ℹ️', warning: '⚠️', error: '❌', success: '✅' } as const
const MOST = 500
const LINE = '═'.repeat(55)

export type LogLevel = keyof typeof SYMBOLS
export const LOG_LEVELS = Object.keys(SYMBOLS) as readonly LogLevel[]

export interface LogEntry {
  readonly timestamp: Date
  readonly level: LogLevel
  readonly tag: string
  readonly message: string
  readonly stackTrace?: string | undefined
}

interface LogFilter {
  readonly level?: LogLevel | undefined
  /** Part of a tag, in any case. */
  readonly tag?: string | undefined
  /** Part of a message, in any case. */
  readonly search?: string | undefined
}

export const displayLine = ({ timestamp, level, tag, message, stackTrace }: LogEntry): string =>
  `[${formatDate(timestamp, 'HH:mm:ss.SSS')}] ${SYMBOLS[level]} [${tag}] ${message}${stackTrace ? `\n${stackTrace}` : ''}`

/** The last entries for the log viewer on the phone. They live in memory only; what is shared holds no secrets. */
export class DebugLogService extends InApp {
  private readonly clock = this.app.platform.clock
  private readonly device = this.app.platform.device
  private entries: readonly LogEntry[] = []
  private readonly listeners = new Set<(entry: LogEntry) => void>()
  private deviceText: string | undefined

  constructor(app: App) {
    super(app)
    // What one user did must not be left for the next one to read.
    app.session.onOtherUser(() => this.clear())
  }

  log(tag: string, message: string, level: LogLevel = 'debug', stackTrace?: string): void {
    const safe = PrivacyFilter.sanitizeMessage
    const entry = { timestamp: this.clock.now(), level, tag, message: safe(message) }
    const whole: LogEntry = stackTrace ? { ...entry, stackTrace: safe(stackTrace) } : entry
    // `slice(-499)` keeps the newest 499 and the new one makes 500; a shorter list is kept whole.
    // Copying is what keeps lists already handed out unchanged.
    this.entries = [...this.entries.slice(1 - MOST), whole]
    for (const listener of this.listeners) listener(whole)
  }
  info = (tag: string, message: string) => this.log(tag, message, 'info')
  success = (tag: string, message: string) => this.log(tag, message, 'success')
  error(tag: string, message: string, error?: unknown): void {
    const text = error === undefined ? message : `${message}: ${error}`
    // Anything can be thrown, but only an `Error` brings a stack. `new Error('no line')` after
    // "Upload failed" reads "Upload failed: Error: no line".
    this.log(tag, text, 'error', error instanceof Error ? error.stack : undefined)
  }

  clear(): void {
    this.entries = []
  }

  /** Hears each new entry. */
  onEntry(listener: (entry: LogEntry) => void): () => void {
    this.listeners.add(listener)
    return () => void this.listeners.delete(listener)
  }

  /** Oldest first; a list once handed out stays as it is. */
  get allLogs(): readonly LogEntry[] {
    return this.entries
  }

  /**
   * Every text includes the empty string, so a part that isn't given lets all entries through.
   */
  getLogs({ level, tag = '', search = '' }: LogFilter = {}): LogEntry[] {
    const has = (text: string, part: string) => text.toLowerCase().includes(part.toLowerCase())
    return this.entries.filter(
      (entry) => (!level || entry.level === level) && has(entry.tag, tag) && has(entry.message, search),
    )
  }

  get countsByLevel(): Record<LogLevel, number> {
    const count = (level: LogLevel) => this.entries.filter((entry) => entry.level === level).length
    // Built from the list of levels and not from the entries, so a level without entries is there
    // with 0.
    return Object.fromEntries(LOG_LEVELS.map((level) => [level, count(level)])) as Record<LogLevel, number>
  }

  get tags(): string[] {
    return [...new Set(this.entries.map(({ tag }) => tag))].sort()
  }

  async exportText({ level, tag }: Pick<LogFilter, 'level' | 'tag'> = {}): Promise<string> {
    // Awaited before the entries are read: from here on nothing waits, so the count and the listed
    // lines belong to the same moment.
    const device = await this.deviceInfoText()
    const head = [
      LINE,
      'Brevanto Debug Logs',
      `Exported: ${formatDate(this.clock.now(), 'yyyy-MM-dd HH:mm:ss')}`,
      LINE,
      '',
    ]
    const filters = [...(tag ? [`Filter: Tag = ${tag}`] : []), ...(level ? [`Filter: Level = ${level}`] : [])]
    const count = `LOGS (${this.entries.length} entries)`
    const lines = this.getLogs({ level, tag }).map(displayLine)
    return `${[...head, device, '', LINE, count, ...filters, LINE, '', ...lines].join('\n')}\n`
  }

  /**
   * Doesn't reject when the device can't be asked: the failure becomes the text. Only a success is
   * remembered, so the next call asks again.
   */
  async deviceInfoText(): Promise<string> {
    if (this.deviceText) return this.deviceText
    try {
      const { deviceName, osName, osVersion } = await this.device.info()
      this.deviceText = `📱 ${osName} Device Info:\n  Model: ${deviceName}\n  ${osName}: ${osVersion}\n`
      return this.deviceText
    } catch (error) {
      return `Device info unavailable: ${error}`
    }
  }
}
