import { makeObservable, observable, runInAction } from 'mobx'
import type { Database, DatabaseForm, SqlRunner, SqlStatement, SqlValue } from './Databases.ts'
import { inTransaction, runnerOver, type SqlConnection } from './SqlConnection.ts'

/**
 * Keeps all steps in their order, so that nothing slips into a transaction that isn't part of it. The others are handed on
 * at once: while the page is being drawn, waiting for each answer before the next question would cost a picture each.
 */
export class OrderedDatabase implements Database {
  kept: 'file' | 'memory'
  /** undefined: it is lost, and the next question opens another one. */
  private connection: Promise<SqlConnection> | undefined
  private openAnew: () => Promise<SqlConnection>
  private readonly onClose: () => void
  /** The end of the last work that had to be alone, and of all that was begun until now. */
  private free: Promise<unknown> = Promise.resolve()
  private last: Promise<unknown> = Promise.resolve()
  private closed = false

  constructor(
    connection: SqlConnection,
    openAnew: () => Promise<SqlConnection>,
    kept: 'file' | 'memory',
    onClose: () => void,
  ) {
    this.connection = Promise.resolve(connection)
    this.openAnew = openAnew
    this.kept = kept
    this.onClose = onClose
    makeObservable(this, { kept: observable })
  }

  run = (sql: string, values?: readonly SqlValue[]) =>
    this.step((connection) => runnerOver(connection).run(sql, values))

  all = <Row extends object>(sql: string, values?: readonly SqlValue[]) =>
    this.step((connection) => runnerOver(connection).all<Row>(sql, values))

  transaction = <T>(work: (sql: SqlRunner) => Promise<T>) => this.alone((connection) => inTransaction(connection, work))

  batch = (statements: readonly SqlStatement[]) => this.step((connection) => connection.batch(statements))

  async close(): Promise<void> {
    if (this.closed) return
    await this.alone(async (connection) => {
      this.closed = true
      this.onClose()
      await connection.close()
    })
  }

  /** What it was doing fails. Rows in a file are there again, those in memory aren't. */
  lose(): void {
    this.connection = undefined
  }

  /** Takes the rows from memory to the file and goes on there; when that fails, all stays as it was. */
  moveTo(openFile: () => Promise<SqlConnection>, moveIn: DatabaseForm['moveIn']): Promise<void> {
    return this.alone(async (memory) => {
      const file = await openFile()
      try {
        if (moveIn) await inTransaction(file, (rows) => moveIn(runnerOver(memory), rows))
      } catch (error) {
        await file.close()
        throw error
      }
      this.connection = Promise.resolve(file)
      this.openAnew = openFile
      runInAction(() => {
        this.kept = 'file'
      })
      await memory.close()
    })
  }

  /** The connection does it in one go, after all that it was told before. */
  private step<T>(work: (connection: SqlConnection) => Promise<T>): Promise<T> {
    const turn = this.free.then(() => this.begin(work))
    // Without their answers: each would be kept by the next.
    this.last = Promise.allSettled([this.last, turn]).then(() => {})
    return turn
  }

  private alone<T>(work: (connection: SqlConnection) => Promise<T>): Promise<T> {
    const turn = this.last.then(() => this.begin(work))
    this.free = turn.catch(() => {})
    this.last = this.free
    return turn
  }

  private begin<T>(work: (connection: SqlConnection) => Promise<T>): Promise<T> {
    if (this.closed) throw new Error('The database is closed')
    this.connection ??= this.reopen()
    return this.connection.then(work)
  }

  /** All who ask meanwhile wait for the same one, and keep their order. */
  private reopen(): Promise<SqlConnection> {
    const opening = this.openAnew()
    opening.catch(() => {
      if (this.connection === opening) this.connection = undefined
    })
    return opening
  }
}
