import type { Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import type { Databases } from './Databases.ts'
import type { SqlConnection } from './SqlConnection.ts'
import { SqlDatabases, type SqlSource } from './SqlDatabases.ts'
import { SqliteConnection } from './SqliteConnection.ts'

/**
 * The same SQLite as on the phone, in memory. A name closed and opened again still has its rows, as after a restart.
 * Until `otherWindowGone` ends, this window is the second one and works without the files. `full` refuses every write.
 */
export function testDatabases(otherWindowGone: Promise<void> = Promise.resolve()): Databases & { full: boolean } {
  const files = new Map<string, SqlConnection>()
  const write = async <T>(step: () => Promise<T>) => {
    if (databases.full) throw new Error('database or disk is full')
    return step()
  }
  const source: SqlSource = {
    onLost: () => {},
    holdsFiles: () =>
      Promise.race([otherWindowGone.then(() => true), new Promise<boolean>((late) => setTimeout(late, 0, false))]),
    whenFilesAreOurs: () => otherWindowGone,
    openFile: async (name) => {
      const file = files.get(name) ?? (await openMemory())
      files.set(name, file)
      return {
        all: (sql, values) =>
          /^(SELECT|PRAGMA)/.test(sql) ? file.all(sql, values) : write(() => file.all(sql, values)),
        batch: (statements) => write(() => file.batch(statements)),
        close: async () => {},
      }
    },
    openMemory,
    deleteFile: async (name) => void files.delete(name),
  }
  const databases = Object.assign(new SqlDatabases(source), { full: false })
  return databases
}

let loading: Promise<Sqlite3Static> | undefined

async function openMemory(): Promise<SqlConnection> {
  loading ??= import('@sqlite.org/sqlite-wasm').then(({ default: init }) => init())
  return new SqliteConnection(new (await loading).oo1.DB(':memory:'))
}
