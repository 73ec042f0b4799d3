import type { Box } from '#platform/boxes/Boxes.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { App } from '../App.ts'
import { RunOnceMore } from '../async/RunOnceMore.ts'
import type { AuthService } from '../session/AuthService.ts'
import { PuraniAppSafai } from '../session/PuraniAppSafai.ts'
import { ServerTransport } from './ServerTransport.ts'

const NAME = 'app_cache'
/** How many characters all kept answers of one person may have. */
const ROOM = 8_000_000
/**
 * Answers are collected for so long and written together: payments are written to the same disk, and would wait for
 * each single one.
 */
const TOGETHER_MS = 1000

interface KeptAnswer {
  readonly readAt: Date
  readonly text: string
}

export interface NewAnswer {
  readonly text: string
  /** `changesOf` the address when the server was asked. If it has risen since, the answer is too old to be kept. */
  readonly changes: number
}

/**
 * The server's last good answers to what the signed-in person has looked at. Only `KeptReading` asks for them. They are
 * mere copies, so when reading or writing them fails, nobody is told.
 */
export class KeptAnswers {
  readonly #box: Box
  readonly #clock: Clock
  readonly #session: AuthService
  readonly #isOpen: Promise<unknown>
  readonly #waiting = new Map<string, KeptAnswer>()
  readonly #writing: RunOnceMore
  /** How often the user has changed something, by its subject. */
  readonly #changes = new Map<string, number>()

  constructor(app: App) {
    const { boxes, clock, connectivity } = app.platform
    this.#box = boxes.open(NAME)
    this.#clock = clock
    this.#session = app.session
    this.#isOpen = app
      .get(PuraniAppSafai)
      .kholneSePehle(`hive:${NAME}`)
      .catch(() => {})
    this.#writing = new RunOnceMore(() => this.#write(), TOGETHER_MS, clock)
    app.get(ServerTransport).observe(({ method, url }) => {
      const { pathname } = new URL(url)
      if (method === 'GET' || isOfChat(pathname)) return undefined
      const note = () => {
        for (const subject of changedBy(pathname)) this.#noteChange(subject)
      }
      // Noted before the write is sent, too: the app may end before its answer. Not without a network: nothing is sent
      // then, and these copies are all that the user has.
      if (connectivity.kind !== 'none') note()
      return (reply) => {
        if (reply.answered || reply.mayHaveArrived) note()
      }
    })
    app.session.onChange(() => {
      this.#waiting.clear()
      void this.keepOnlyOwn()
    })
  }

  async read(address: string): Promise<KeptAnswer | undefined> {
    const { owner } = this.#session
    if (!owner) return undefined
    try {
      await this.#isOpen
      const kept = await this.#box.get(textKey(owner, address))
      if (typeof kept !== 'string') return undefined
      const end = kept.indexOf('\n')
      return { readAt: new Date(Number(kept.slice(0, end))), text: kept.slice(end + 1) }
    } catch {
      return undefined
    }
  }

  changesOf = (address: string): number => this.#changes.get(subjectOf(address)) ?? 0

  keep(answers: ReadonlyMap<string, NewAnswer>) {
    const readAt = this.#clock.now()
    for (const [address, { text, changes }] of answers) {
      if (changes === this.changesOf(address) && !isOfChat(address)) this.#waiting.set(address, { readAt, text })
    }
    if (this.#waiting.size) void this.#writing.ask()
  }

  /** Called when the server refuses this address: the user may have lost the right to see what was kept. */
  async forget(address: string): Promise<void> {
    this.#waiting.delete(address)
    const { owner } = this.#session
    if (owner) await this.#drop(owner, [address]).catch(() => {})
  }

  /** Deletes what others have seen on this phone, and everything while nobody is signed in. */
  async keepOnlyOwn(): Promise<void> {
    try {
      await this.#isOpen
      const { owner } = this.#session
      const others = (await this.#box.keys()).filter((key) => !owner || !key.startsWith(`${owner}|`))
      if (others.length) await this.#box.putAll(Object.fromEntries(others.map((key) => [key, undefined])))
    } catch {}
  }

  /** Deletes what was read before the change: whoever doesn't see his payment pays again. */
  #noteChange(subject: string) {
    this.#changes.set(subject, (this.#changes.get(subject) ?? 0) + 1)
    for (const address of this.#waiting.keys()) if (subjectOf(address) === subject) this.#waiting.delete(address)
    void this.#forgetSubject(subject).catch(() => {})
  }

  async #forgetSubject(subject: string): Promise<void> {
    const { owner } = this.#session
    if (!owner) return
    const start = sizeKey(owner, '')
    const addresses = (await this.#box.withPrefix(start)).map(([key]) => key.slice(start.length))
    await this.#drop(
      owner,
      addresses.filter((address) => subjectOf(address) === subject),
    )
  }

  async #write(): Promise<void> {
    try {
      await this.#isOpen
      const { owner } = this.#session
      const answers = [...this.#waiting]
      this.#waiting.clear()
      if (!owner || !answers.length) return
      const entries = answers.flatMap(([address, { readAt, text }]) => [
        [textKey(owner, address), `${readAt.getTime()}\n${text}`],
        [sizeKey(owner, address), `${readAt.getTime()} ${text.length}`],
      ])
      await this.#box.putAll(Object.fromEntries(entries))
      await this.#makeRoom(owner)
    } catch {
      // Most likely the phone is full. These copies can be read again, so they make room for what can't.
      await this.#box.clear().catch(() => {})
    }
  }

  /** Deletes the oldest answers when all together are larger than `ROOM`. */
  async #makeRoom(owner: string): Promise<void> {
    const start = sizeKey(owner, '')
    const all = (await this.#box.withPrefix(start)).map(([key, value]) => {
      const [readAt = 0, size = 0] = String(value).split(' ').map(Number)
      return { address: key.slice(start.length), readAt, size }
    })
    let room = ROOM
    const tooMany = all
      .toSorted((a, b) => b.readAt - a.readAt)
      .filter(({ size }) => {
        room -= size
        return room < 0
      })
    await this.#drop(
      owner,
      tooMany.map(({ address }) => address),
    )
  }

  async #drop(owner: string, addresses: readonly string[]): Promise<void> {
    const keys = addresses.flatMap((address) => [textKey(owner, address), sizeKey(owner, address)])
    if (keys.length) await this.#box.putAll(Object.fromEntries(keys.map((key) => [key, undefined])))
  }
}

/**
 * What an address is about: "/api/inventory/stock" for all that lies below it. All money is one subject, because an
 * expense also changes what is in hand.
 */
function subjectOf(address: string): string {
  const parts = address.split(/[/?]/, 4)
  const subject = parts.slice(0, parts[2] === 'finance' ? 3 : 4).join('/')
  return OTHER_NAMES[subject] ?? subject
}

/** Some subjects are changed under one address and listed under another. */
const OTHER_NAMES: Readonly<Record<string, string>> = {
  '/api/sales/daily-records': '/api/sales/daily-sales',
  '/api/inventory/stocks': '/api/inventory/stock',
}

/**
 * The subjects that a write changes. The addresses of the desk's steps lie below the sales, but some of the steps move
 * money or bring sheets into the books.
 */
function changedBy(path: string): readonly string[] {
  const own = subjectOf(path)
  if (/\/(settle-payment|consume-cash-expense|revert)\b/.test(path)) return [own, '/api/finance']
  return path.endsWith('/execute') ? [own, '/api/sales/daily-sales'] : [own]
}

/**
 * The chat keeps its own copies. Without this, each text that is sent would search the disk twice for some to delete.
 */
const isOfChat = (address: string) => address.startsWith('/api/chat/')

const textKey = (owner: string, address: string) => `${owner}|text|${address}`
const sizeKey = (owner: string, address: string) => `${owner}|size|${address}`
