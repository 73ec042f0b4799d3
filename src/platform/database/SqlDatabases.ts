import type { Database, DatabaseForm, Databases } from './Databases.ts'
import { OrderedDatabase } from './OrderedDatabase.ts'
import { bringUpToDate, type SqlConnection } from './SqlConnection.ts'

export interface SqlSource {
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
  private readonly opened = new Map<string, Promise<OrderedDatabase>>()

  constructor(source: SqlSource) {
    this.source = source
  }

  open(name: string, form: DatabaseForm): Promise<Database> {
    const present = this.opened.get(name)
    if (present) return present
    const opening = this.make(name, form)
    this.opened.set(name, opening)
    opening.catch(() => this.opened.delete(name))
    return opening
  }

  async openInMemory(form: DatabaseForm): Promise<Database> {
    return new OrderedDatabase(await openUpToDate(this.source.openMemory(), form), 'memory')
  }

  async delete(name: string): Promise<void> {
    if (!(await this.source.holdsFiles())) throw new Error(`Another window holds the database ${name}`)
    await (await this.opened.get(name))?.close()
    await this.source.deleteFile(name)
  }

  private async make(name: string, form: DatabaseForm): Promise<OrderedDatabase> {
    const forget = () => void this.opened.delete(name)
    const openFile = () => openUpToDate(this.source.openFile(name), form)
    if (await this.source.holdsFiles()) return new OrderedDatabase(await openFile(), 'file', forget)
    const database = new OrderedDatabase(await openUpToDate(this.source.openMemory(), form), 'memory', forget)
    this.source
      .whenFilesAreOurs()
      .then(() => database.moveTo(openFile, form.moveIn))
      .catch((error) => console.error(`The database ${name} stays in memory:`, error))
    return database
  }
}

async function openUpToDate(opening: Promise<SqlConnection>, form: DatabaseForm): Promise<SqlConnection> {
  const connection = await opening
  try {
    await bringUpToDate(connection, form)
    return connection
  } catch (error) {
    await connection.close()
    throw error
  }
}
