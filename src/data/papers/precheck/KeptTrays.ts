import type { App } from '#core/App.ts'
import { KeptFiles } from '#core/files/KeptFiles.ts'
import { InApp } from '#core/InApp.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import type { Box } from '#platform/boxes/Boxes.ts'
import type { Files } from '#platform/files/Files.ts'
import type { Locks } from '#platform/locks/Locks.ts'

/** What must be known of a page to go on with it after the app has died. */
export interface KeptPage {
  readonly path: string
  /** Of the message that it becomes, if it becomes one. */
  readonly clientMsgId?: string
  /** Under which the server knows its last check. */
  readonly operationId?: string | undefined
  /** Written beside the photos, and what they answer. */
  readonly caption?: string
  readonly replyToId?: string | undefined
  /** Its user has left it for later: it waits for him, and covers nothing by itself. */
  readonly isPutAside?: boolean
}

const KEEPER = 'tray'
const PLACES = { trays: 'photo_trays', previews: 'media_previews', registers: 'register_pages' } as const

/** The same for photos and papers that stand in a preview. */
export const keptPreviews = (app: App): KeptTrays => new KeptTrays(app, PLACES.previews)

/** And for pages of a stock register, which belong to a shop instead of a group. */
export const keptRegisters = (app: App): KeptTrays => new KeptTrays(app, PLACES.registers)

/** The photos of somebody who never comes back. */
export async function dropTraysOf(app: App, owner: string): Promise<void> {
  for (const place of Object.values(PLACES)) await new KeptTrays(app, place).dropAllOf(owner)
}

/** Whose photos lie in some tray of this phone, as "tenant/user". */
export async function ownersOfTrays({ platform: { boxes } }: App): Promise<readonly string[]> {
  const keys = await Promise.all(Object.values(PLACES).map((place) => boxes.open(place).keys()))
  return keys.flat().flatMap((key) => key.split('\n', 1)[0] || [])
}

/**
 * Remembers which photos lie in a tray, for each person and group. A phone's browser drops a page at any time, and
 * until they are sent these photos exist nowhere else.
 */
export class KeptTrays extends InApp {
  private readonly notes: Box
  private readonly locks: Locks
  private readonly files: Files
  private readonly keptFiles = this.app.get(KeptFiles)
  private readonly session = this.app.session
  private readonly outbox = this.app.get(ChatOutbox)
  private readonly found = new Map<string, KeptPage>()

  constructor(app: App, place: string = PLACES.trays) {
    super(app)
    const { boxes, locks, files } = app.platform
    this.notes = boxes.open(place)
    this.locks = locks
    this.files = files
  }

  /** The photos that a dead page has left in this group's tray: open it again with them. */
  async left(groupId: string): Promise<readonly string[]> {
    const paths: string[] = []
    for (const [key, note] of await this.notes.withPrefix(this.prefix(groupId))) {
      // Another window has this tray on its screen.
      const release = await this.locks.tryHold(lockOf(key))
      release?.()
      if (!release) continue
      for (const page of JSON.parse(String(note)) as KeptPage[]) {
        const isSent = page.clientMsgId !== undefined && (await this.outbox.knows(page.clientMsgId))
        if (isSent || !(await this.files.read(page.path))) {
          await this.sent([page.path])
          continue
        }
        this.found.set(page.path, page)
        paths.push(page.path)
      }
    }
    return paths
  }

  /** What was known of a photo that `left` has found. */
  known = (path: string): KeptPage | undefined => this.found.get(path)

  open(groupId: string): KeptTray {
    const key = this.prefix(groupId) + crypto.randomUUID()
    return new KeptTray(key, this.notes, this.keptFiles, this.locks.tryHold(lockOf(key)))
  }

  /** The outbox has them now. */
  async sent(paths: readonly string[]): Promise<void> {
    for (const [key, note] of await this.notes.withPrefix('')) {
      const pages = JSON.parse(String(note)) as KeptPage[]
      const rest = pages.filter(({ path }) => !paths.includes(path))
      if (rest.length < pages.length) await this.notes.putAll({ [key]: rest.length ? JSON.stringify(rest) : undefined })
    }
    for (const path of paths) await this.keptFiles.release(path, KEEPER)
  }

  async dropAllOf(owner: string): Promise<void> {
    const notes = await this.notes.withPrefix(`${owner}\n`)
    await this.sent(notes.flatMap(([, note]) => (JSON.parse(String(note)) as KeptPage[]).map(({ path }) => path)))
  }

  private readonly prefix = (groupId: string) => `${this.session.owner ?? ''}\n${groupId}\n`
}

/** The note of one tray on the screen. */
export class KeptTray {
  private readonly key: string
  private readonly notes: Box
  private readonly keptFiles: KeptFiles
  private readonly held: Promise<(() => void) | undefined>
  private written: Promise<unknown> = Promise.resolve()
  private last = '[]'

  constructor(key: string, notes: Box, keptFiles: KeptFiles, held: Promise<(() => void) | undefined>) {
    this.key = key
    this.notes = notes
    this.keptFiles = keptFiles
    this.held = held
  }

  /** Ends when the phone would remember these pages after a restart. Earlier notes of the same photos go. */
  write(pages: readonly KeptPage[]): Promise<void> {
    const note = JSON.stringify(pages)
    const written = this.written.then(async () => {
      if (note === this.last) return
      for (const { path } of pages) if (!this.last.includes(path)) await this.keptFiles.keep(path, KEEPER)
      const paths = pages.map(({ path }) => path)
      const taken = (await this.notes.withPrefix(groupOf(this.key))).filter(
        ([key, other]) => key !== this.key && paths.some((path) => String(other).includes(JSON.stringify(path))),
      )
      const old = Object.fromEntries(taken.map(([key]) => [key, undefined]))
      await this.notes.putAll({ ...old, [this.key]: pages.length ? note : undefined })
      this.last = note
    })
    this.written = written.catch(() => {})
    return written
  }

  /** Deletes a photo that was given up. */
  discard = (path: string): Promise<void> => this.keptFiles.release(path, KEEPER).catch(() => {})

  /** The tray has left the screen. Whatever is still noted comes back with the group's next opening. */
  end(): void {
    void this.written.then(async () => (await this.held)?.())
  }
}

const groupOf = (key: string) => key.slice(0, key.lastIndexOf('\n') + 1)
const lockOf = (key: string) => `photo tray ${key}`
