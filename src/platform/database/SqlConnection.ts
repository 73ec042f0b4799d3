import type { DatabaseForm, SqlRunner, SqlStatement, SqlValue } from './Databases.ts'

/** What runs here runs at once, in nobody's order. */
export interface SqlConnection {
  all(sql: string, values?: readonly SqlValue[]): Promise<object[]>
  /** One transaction. */
  batch(statements: readonly SqlStatement[]): Promise<void>
  close(): Promise<void>
}

export const runnerOver = (connection: SqlConnection): SqlRunner => ({
  run: async (sql, values) => void (await connection.all(sql, values)),
  all: async <Row extends object>(sql: string, values?: readonly SqlValue[]) =>
    (await connection.all(sql, values)) as Row[],
})

export async function inTransaction<T>(connection: SqlConnection, work: (sql: SqlRunner) => Promise<T>): Promise<T> {
  await connection.all('BEGIN')
  try {
    const result = await work(runnerOver(connection))
    await connection.all('COMMIT')
    return result
  } catch (error) {
    // After some faults, a full disk among them, SQLite has rolled back by itself and refuses to do it again.
    await connection.all('ROLLBACK').catch(() => {})
    throw error
  }
}

/** Makes the tables, or leads them to the present version. A database of a newer app is left as it is. */
export async function bringUpToDate(connection: SqlConnection, form: DatabaseForm): Promise<void> {
  const [row] = (await connection.all('PRAGMA user_version')) as { user_version: number }[]
  const from = row?.user_version ?? 0
  if (from >= form.version) return
  const statements = from === 0 ? form.create : form.upgrade(from)
  await connection.batch([...statements, `PRAGMA user_version = ${form.version}`].map((sql) => [sql]))
}
