import init, { type Database as Connection } from '@sqlite.org/sqlite-wasm'
import type { Database, DatabaseForm, Databases, SqlRunner, SqlValue } from './Databases.ts'

/** The same SQLite as on the phone, in memory. A name opened again is the same database, as after a restart. */
export function testDatabases(): Databases {
  const kept = new Map<string, Promise<Connection>>()
  return {
    open: async (name, form) => {
      const connection = kept.get(name) ?? create(form)
      kept.set(name, connection)
      return over(await connection)
    },
  }
}

async function create(form: DatabaseForm): Promise<Connection> {
  const sqlite = await init()
  const connection = new sqlite.oo1.DB(':memory:')
  for (const statement of form.create) connection.exec(statement)
  return connection
}

function over(connection: Connection): Database {
  let tail: Promise<unknown> = Promise.resolve()
  const inTurn = <T>(step: () => T | Promise<T>): Promise<T> => {
    const turn = tail.then(step)
    tail = turn.catch(() => {})
    return turn
  }
  const exec = (sql: string, values: readonly SqlValue[] = []) =>
    connection.exec({
      sql,
      ...(values.length ? { bind: [...values] } : {}),
      rowMode: 'object',
      returnValue: 'resultRows',
    }) as object[]
  const direct: SqlRunner = {
    run: async (sql, values) => void exec(sql, values),
    all: async <Row extends object>(sql: string, values?: readonly SqlValue[]) => exec(sql, values) as Row[],
  }
  const transaction = <T>(work: (sql: SqlRunner) => Promise<T>) =>
    inTurn(async () => {
      exec('BEGIN')
      try {
        const result = await work(direct)
        exec('COMMIT')
        return result
      } catch (error) {
        exec('ROLLBACK')
        throw error
      }
    })
  return {
    kept: 'file',
    run: (sql, values) => inTurn(() => direct.run(sql, values)),
    all: <Row extends object>(sql: string, values?: readonly SqlValue[]) => inTurn(() => direct.all<Row>(sql, values)),
    transaction,
    batch: (statements) =>
      transaction(async (sql) => {
        for (const [text, values] of statements) await sql.run(text, values)
      }),
    close: async () => {},
  }
}
