import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { debounce } from '#core/async/debounce.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { displayLine, type LogEntry, type LogLevel } from '#core/logging/DebugLogService.ts'
import { LoggingService } from '#core/logging/LoggingService.ts'
import { makeState } from '#core/makeState.ts'
import { type LineFilter, LogReader } from './LogReader.ts'

const PAGE = 100
/** What is written down in this time comes together. */
const PAUSE_MS = 600

/** The lines in the phone's database, of which only the pages in sight are read. */
export class LogLines extends InApp {
  filter: LineFilter = { search: '' }
  counts: Partial<Record<LogLevel, number>> = {}
  /** How many the filter leaves; undefined until it is known. */
  count: number | undefined = undefined
  hasFailed = false
  private pages: ReadonlyMap<number, readonly LogEntry[]> = new Map()
  readonly #reader = this.app.get(LogReader)
  readonly #log = this.app.get(LoggingService)
  readonly #asked = new Set<number>()
  #run = 0
  #lastPage = -1

  constructor(app: App) {
    super(app)
    makeState<this, 'pages'>(this, { filter: observableRef, counts: observableRef, pages: observableRef })
    void this.load()
  }

  /** Reads them, and what is new from now on. */
  follow(): () => void {
    // The first reading has begun before the page was drawn.
    if (this.count !== undefined || this.hasFailed) void this.load()
    const soon = debounce(PAUSE_MS, () => void this.load(), this.app.platform.clock)
    const stop = this.#log.onLine(() => soon())
    return () => {
      stop()
      soon.cancel()
    }
  }

  change(part: Partial<LineFilter>) {
    this.filter = { ...this.filter, ...part }
    this.pages = new Map()
    void this.load()
  }

  tags = (): Promise<string[]> => this.#reader.tags()

  /** Pages that were full stay as they are: lines only come at the end. */
  async load(): Promise<void> {
    this.#run += 1
    const run = this.#run
    this.#asked.clear()
    try {
      const { level, tag, search } = this.filter
      // All at once: each question more would be one more wait. The last page may hold a single line.
      const [counts, some, newest] = await Promise.all([
        this.#reader.countsByLevel(),
        level || tag || search ? this.#reader.count(this.filter) : undefined,
        this.#reader.lastLines(this.filter, 2 * PAGE),
      ])
      if (run !== this.#run) return
      const count = some ?? Object.values(counts).reduce((sum, n) => sum + n, 0)
      const at = Math.max(0, Math.ceil(count / PAGE) - 1)
      const from = count - newest.length
      const pageOf = (page: number) =>
        [page, newest.slice(Math.max(0, page * PAGE - from), Math.max(0, (page + 1) * PAGE - from))] as const
      runInAction(() => {
        // Fewer than before: old ones were swept away, and all have another place.
        const isShorter = this.count !== undefined && count < this.count
        // A line that came while the last two were read has moved them.
        const full = isShorter ? [] : [...this.pages].filter(([page]) => page < Math.min(at, this.#lastPage) - 1)
        this.pages = new Map([...full, pageOf(at - 1), pageOf(at)])
        this.#lastPage = at
        Object.assign(this, { counts, count, hasFailed: false })
      })
    } catch (error) {
      AppLogger.error('The log could not be read', error)
      runInAction(() => {
        this.hasFailed = run === this.#run
      })
    }
  }

  lineAt(at: number): LogEntry | undefined {
    return this.pages.get(Math.floor(at / PAGE))?.[at % PAGE]
  }

  /** Somebody looks there: the next page comes before he has reached it. */
  want(at: number) {
    for (const near of [at, at - PAGE / 2, at + PAGE / 2]) void this.read(Math.floor(near / PAGE))
  }

  private async read(page: number): Promise<void> {
    const isThere = page >= 0 && page * PAGE < (this.count ?? 0)
    if (!isThere || this.pages.has(page) || this.#asked.has(page)) return
    this.#asked.add(page)
    const run = this.#run
    const lines = await this.#reader.lines(this.filter, page * PAGE, PAGE).catch(() => undefined)
    if (run !== this.#run || !lines) return
    runInAction(() => {
      this.pages = new Map([...this.pages, [page, lines]])
    })
  }

  /** All that the filter leaves. */
  async text(): Promise<string> {
    const texts: string[] = []
    for (let from = 0; ; from += 1000) {
      const lines = await this.#reader.lines(this.filter, from, 1000)
      texts.push(...lines.map(displayLine))
      if (lines.length < 1000) return `${texts.join('\n')}\n`
    }
  }
}
