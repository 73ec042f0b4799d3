/*
 * Opens each named database once and shares it among all who ask, in a file when this window holds
 * the files and otherwise in memory. A connection gets its tables before it is wrapped in an
 * `OrderedDatabase`, so callers never meet an old form. One that began in memory moves to its file
 * later, under the same object. Closing takes a database out of both collections here, and a loss
 * reported by the source reaches all that are still open.
 */
import type { Database, DatabaseForm, Databases } from './Databases.ts'
import { OrderedDatabase } from './OrderedDatabase.ts'
import { bringUpToDate, type SqlConnection } from './SqlConnection.ts'

export interface SqlSource {
  /** Called when every connection is gone at once: what held them has broken. */
  onLost: () => void
  /** Whether this window holds the files. Waits a little for one that is just being closed. */
  holdsFiles(): Promise<boolean>
  /** Ends when it does, however late. */
  whenFilesAreOurs(): Promise<void>
  openFile(name: string): Promise<SqlConnection>
  openMemory(): Promise<SqlConnection>
  deleteFile(name: string): Promise<void>
}

/** Databases in files, or in memory for as long as another window holds the files. */
export class SqlDatabases implements Databases {
  private readonly source: SqlSource
  /**
   * Holds the promise, not the database, so that two calls during one opening share it.
   */
  private readonly opened = new Map<string, Promise<OrderedDatabase>>()
  private readonly all = new Set<OrderedDatabase>()

  constructor(source: SqlSource) {
    this.source = source
    source.onLost = () => {
      for (const database of this.all) database.lose()
    }
  }

  open(name: string, form: DatabaseForm): Promise<Database> {
    // The form of a later caller isn't looked at: it gets what the first one opened.
    const present = this.opened.get(name)
    if (present) return present
    const opening = this.make(name, form)
    this.opened.set(name, opening)
    // A failed opening is forgotten, so the next call tries afresh; this caller still gets the
    // error.
    opening.catch(() => this.opened.delete(name))
    return opening
  }

  async openInMemory(form: DatabaseForm, onClose?: () => void): Promise<OrderedDatabase> {
    const open = () => openUpToDate(this.source.openMemory(), form)
    return this.ordered(await open(), open, 'memory', onClose)
  }

  async delete(name: string): Promise<void> {
    // Comes first, so that a refused deletion leaves the database open.
    await this.needFiles(name)
    await (await this.opened.get(name))?.close()
    await this.source.deleteFile(name)
  }

  private async make(name: string, form: DatabaseForm): Promise<OrderedDatabase> {
    const forget = () => void this.opened.delete(name)
    const openFile = () => openUpToDate(this.source.openFile(name), form)
    // After a loss the files have to be taken again before one can be opened.
    const openAnew = async () => {
      await this.needFiles(name)
      return openFile()
    }
    if (await this.source.holdsFiles()) return this.ordered(await openFile(), openAnew, 'file', forget)
    const database = await this.openInMemory(form, forget)
    // Not awaited: the caller can work in memory at once.
    this.source
      .whenFilesAreOurs()
      .then(() => database.moveTo(openAnew, form.moveIn))
      .catch((error) => console.error(`The database ${name} stays in memory:`, error))
    return database
  }

  private ordered(
    connection: SqlConnection,
    openAnew: () => Promise<SqlConnection>,
    kept: Database['kept'],
    onClose = () => {},
  ): OrderedDatabase {
    const database = new OrderedDatabase(connection, openAnew, kept, () => {
      this.all.delete(database)
      onClose()
    })
    this.all.add(database)
    return database
  }

  private async needFiles(name: string): Promise<void> {
    if (!(await this.source.holdsFiles())) throw new Error(`Another window holds the database ${name}`)
  }
}

async function openUpToDate(opening: Promise<SqlConnection>, form: DatabaseForm): Promise<SqlConnection> {
  const connection = await opening
  try {
    await bringUpToDate(connection, form)
    return connection
  } catch (error) {
    // Nobody else has this connection yet, so nobody else could close it.
    await connection.close()
    throw error
  }
}
