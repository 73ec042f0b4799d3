import type { PreparedStatement, Database as Sqlite } from '@sqlite.org/sqlite-wasm'
import type { SqlStatement, SqlValue } from './Databases.ts'
import type { SqlConnection } from './SqlConnection.ts'

/** One open database, for the worker that holds the files and for tests alike. */
export class SqliteConnection implements SqlConnection {
  private readonly sqlite: Sqlite

  constructor(sqlite: Sqlite) {
    this.sqlite = sqlite
  }

  async all(sql: string, values: readonly SqlValue[] = []): Promise<object[]> {
    const bind = values.length ? { bind: [...values] } : {}
    return this.sqlite.exec({ sql, ...bind, rowMode: 'object', returnValue: 'resultRows' }) as object[]
  }

  async batch(statements: readonly SqlStatement[]): Promise<void> {
    const prepared = new Map<string, PreparedStatement>()
    try {
      this.sqlite.transaction(() => {
        for (const [sql, values] of statements) {
          // A text without values may hold several statements, of which `prepare` would take the first only.
          if (!values?.length) {
            this.sqlite.exec(sql)
            continue
          }
          const statement = prepared.get(sql) ?? this.sqlite.prepare(sql)
          prepared.set(sql, statement)
          statement.bind([...values]).stepReset()
        }
      })
    } finally {
      for (const statement of prepared.values()) statement.finalize()
    }
  }

  async close(): Promise<void> {
    this.sqlite.close()
  }
}
