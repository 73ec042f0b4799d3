/*
 * Writes a text to preferences, box, secrets, files and database, and reads it back into found for
 * display. write ends with read, so the values on the page come from the stores and not from the
 * argument. The database begins to open during construction but becomes observable only when a
 * read has finished. A change in where it is kept causes another read.
 */
import { action, makeAutoObservable, observableRef, reaction, runInAction } from 'mobx'
import { App } from '#core/App.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { browserPlatform } from '#platform/browserPlatform.ts'
import type { Database, DatabaseForm } from '#platform/database/Databases.ts'

/**
 * One name for everything: the key in preferences and secrets, the box, the database, the folder
 * of the file and the channel between windows.
 */
const PLACE = 'gallery'
const notes: DatabaseForm = {
  version: 1,
  create: ['CREATE TABLE notes (text TEXT)'],
  upgrade: () => [],
  moveIn: async (memory, file) => {
    // A row without a text moves as NULL, since the default turns undefined into null before it is
    // bound.
    for (const { text = null } of await memory.all('SELECT text FROM notes')) {
      await file.run('INSERT INTO notes VALUES (?)', [text])
    }
  },
}

/** Writes one text to every store of the real phone, and reads it back. */
export class PhoneTrial {
  readonly platform = browserPlatform()
  /**
   * Fields are initialised from top to bottom, so platform has to stand above this line and above
   * the two openings below.
   */
  readonly #log = new App(this.platform).get(RingLog)
  logged = ''
  /** What another window has written last. */
  heard = ''
  found: Record<string, string> = {}
  private opened: Database | undefined
  readonly #box = this.platform.boxes.open(PLACE)
  /**
   * Holds the promise, not the database. read and write both await it, so a call that comes before
   * the opening is done waits for it.
   */
  readonly #database = this.platform.database.open(PLACE, notes)

  constructor() {
    makeAutoObservable<this, 'opened'>(this, { platform: false, opened: observableRef })
    this.platform.windows.hear(
      PLACE,
      action((text) => {
        this.heard = String(text)
      }),
    )
    // The file brings the rows of the other window.
    reaction(
      () => this.kept,
      () => this.read(),
    )
  }

  /**
   * Undefined until the first read has finished, because only read sets opened.
   */
  get kept() {
    return this.opened?.kept
  }

  /** Shows the log as somebody would get it who is sent the file. */
  async writeLog(text: string): Promise<void> {
    await this.#log.ensureInit()
    this.#log.add('gallery', { text })
    const logged = await (await this.#log.exportFile()).text()
    runInAction(() => {
      this.logged = logged
    })
  }

  async shareLog(): Promise<void> {
    await this.platform.share.share({ file: await this.#log.exportFile() })
  }

  async write(text: string): Promise<void> {
    const { preferences, secrets, files, windows } = this.platform
    preferences.setString(PLACE, text)
    // The await for the database sits in the last entry, so the other three writes have already
    // been started when it waits.
    await Promise.all([
      this.#box.put('text', text),
      secrets.write(PLACE, text),
      files.write(`${PLACE}/text.txt`, text),
      (await this.#database).run('INSERT INTO notes VALUES (?)', [text]),
    ])
    // Comes after the awaited writes; if one of them fails, other windows hear nothing and the
    // read below is skipped.
    windows.post(PLACE, text)
    await this.read()
  }

  async read(): Promise<void> {
    const { preferences, secrets, files, device, connectivity } = this.platform
    const database = await this.#database
    // Each write adds a row, so after writing "a" and then "b" the page shows "a, b" for the
    // database.
    const rows = await database.all<{ text: string }>('SELECT text FROM notes ORDER BY rowid')
    const found = {
      preferences: preferences.getString(PLACE, ''),
      box: String((await this.#box.get('text')) ?? ''),
      secret: (await secrets.read(PLACE)) ?? '',
      file: (await (await files.read(`${PLACE}/text.txt`))?.text()) ?? '',
      database: rows.map(({ text }) => text).join(', '),
      device: JSON.stringify(await device.info(), null, 1),
      connection: `${connectivity.kind}, server ${(await connectivity.reachable()) ? 'reached' : 'not reached'}`,
    }
    // Set in one action after everything has been read, so a store that fails leaves the former
    // results on the page.
    runInAction(() => {
      this.found = found
      this.opened = database
    })
  }
}
