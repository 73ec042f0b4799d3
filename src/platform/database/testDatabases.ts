import type { Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import type { Databases } from './Databases.ts'
import type { SqlConnection } from './SqlConnection.ts'
import { SqlDatabases } from './SqlDatabases.ts'
import { SqliteConnection } from './SqliteConnection.ts'

/**
 * The same SQLite as on the phone, in memory. A name closed and opened again still has its rows, as after a restart.
 * Until `otherWindowGone` ends, this window is the second one and works without the files.
 */
export function testDatabases(otherWindowGone: Promise<void> = Promise.resolve()): Databases {
  const files = new Map<string, SqlConnection>()
  return new SqlDatabases({
    holdsFiles: () =>
      Promise.race([otherWindowGone.then(() => true), new Promise<boolean>((late) => setTimeout(late, 0, false))]),
    whenFilesAreOurs: () => otherWindowGone,
    openFile: async (name) => {
      const file = files.get(name) ?? (await openMemory())
      files.set(name, file)
      return {
        all: (sql, values) => file.all(sql, values),
        batch: (statements) => file.batch(statements),
        close: async () => {},
      }
    },
    openMemory,
    deleteFile: async (name) => void files.delete(name),
  })
}

let loading: Promise<Sqlite3Static> | undefined

async function openMemory(): Promise<SqlConnection> {
  loading ??= import('@sqlite.org/sqlite-wasm').then(({ default: init }) => init())
  return new SqliteConnection(new (await loading).oo1.DB(':memory:'))
}
