import type { Clock } from '#platform/clock/Clock.ts'
import type { Files } from '#platform/files/Files.ts'
import type { Locks } from '#platform/locks/Locks.ts'
import type { App } from '../App.ts'
import { debounce } from '../async/debounce.ts'
import { RunOnceMore } from '../async/RunOnceMore.ts'
import { KeptFiles } from '../files/KeptFiles.ts'
import { istTimestamp } from '../time/wireTime.ts'
import { type LogFields, type RingEvent, readRingEvents, ringEvent, ringLine } from './ringEvent.ts'

const FILE = 'bv_ring_log.jsonl'
const CAPACITY = 2000
const FLUSH_DELAY_MS = 400

/**
 * The last events of the app, for a file to share when something failed. They survive a restart: one window keeps the
 * file, the others keep theirs in memory until they can take it over.
 */
export class RingLog {
  private readonly clock: Clock
  private readonly files: Files
  private readonly locks: Locks
  private readonly keptFiles: KeptFiles
  private events: RingEvent[] = []
  private readonly onceKeys = new Set<string>()
  private holdsFile = false
  private opened: Promise<void> | undefined
  private readonly writing = new RunOnceMore(() => this.write())
  private readonly flushSoon: () => void

  constructor(app: App) {
    const { clock, files, locks, lifecycle } = app.platform
    this.clock = clock
    this.files = files
    this.locks = locks
    this.keptFiles = app.get(KeptFiles)
    this.flushSoon = debounce(FLUSH_DELAY_MS, () => void this.flush(), clock)
    lifecycle.onLeaving(() => void this.flush())
  }

  /** Never throws: what can't be written down is left out. */
  add(event: string, fields: LogFields = {}): void {
    try {
      this.events.push(ringEvent(istTimestamp(this.clock.now()), event, fields))
      if (this.events.length > CAPACITY) this.events.shift()
      if (this.opened) this.flushSoon()
    } catch {}
  }

  /** Only the first time that the key is seen since the start. */
  configIgnoredOnce(key: string, fields: LogFields = {}): void {
    if (this.onceKeys.has(key)) return
    this.onceKeys.add(key)
    this.add('config_ignored', fields)
  }

  /** Brings back the events of earlier starts. Until then events live in memory only. */
  ensureInit(): Promise<void> {
    this.opened ??= this.writing.ask()
    return this.opened
  }

  /** Writes of one window wait for each other; a failed one leaves the events in memory. */
  async flush(): Promise<void> {
    if (this.opened) await this.writing.ask()
  }

  dumpText(): string {
    return dump(this.events)
  }

  /** "brevanto-log-2026-01-15T120000.txt", to be shared. */
  async exportFile(): Promise<File> {
    await this.flush()
    const elsewhere = this.holdsFile ? [] : await this.readFile()
    const name = `brevanto-log-${istTimestamp(this.clock.now()).slice(0, 19).replaceAll(':', '')}.txt`
    return new File([dump([...elsewhere, ...this.events])], name, { type: 'text/plain' })
  }

  private async write(): Promise<void> {
    try {
      this.holdsFile ||= await this.takeFile()
      if (this.holdsFile && this.events.length > 0) await this.files.write(FILE, this.events.map(ringLine).join(''))
    } catch {}
  }

  /** false while another window has it: two writers would each lose the other's events. */
  private async takeFile(): Promise<boolean> {
    const release = await this.locks.tryHold('ring_log')
    if (!release) return false
    try {
      await this.keptFiles.keep(FILE, 'ring_log')
      this.events = [...(await this.readFile()), ...this.events].slice(-CAPACITY)
      return true
    } catch (error) {
      release()
      throw error
    }
  }

  private async readFile(): Promise<RingEvent[]> {
    return readRingEvents((await (await this.files.read(FILE))?.text()) ?? '')
  }
}

const dump = (events: readonly RingEvent[]): string =>
  [
    `Brevanto ring log — ${events.length} events (newest last)`,
    ...events.map(({ ts, event, fields }) => `${ts}  ${event}  ${fields}`),
  ].join('\n')
