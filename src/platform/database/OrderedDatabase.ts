import { makeObservable, observable, runInAction } from 'mobx'
import type { Database, DatabaseForm, SqlRunner, SqlStatement, SqlValue } from './Databases.ts'
import { inTransaction, runnerOver, type SqlConnection } from './SqlConnection.ts'

/** Lets one step run after the other, so that nothing slips into a transaction that isn't part of it. */
export class OrderedDatabase implements Database {
  kept: 'file' | 'memory'
  private connection: SqlConnection
  private readonly onClose: () => void
  private last: Promise<unknown> = Promise.resolve()
  private closed = false

  constructor(connection: SqlConnection, kept: 'file' | 'memory', onClose: () => void = () => {}) {
    this.connection = connection
    this.kept = kept
    this.onClose = onClose
    makeObservable(this, { kept: observable })
  }

  run = (sql: string, values?: readonly SqlValue[]) =>
    this.inTurn((connection) => runnerOver(connection).run(sql, values))

  all = <Row extends object>(sql: string, values?: readonly SqlValue[]) =>
    this.inTurn((connection) => runnerOver(connection).all<Row>(sql, values))

  transaction = <T>(work: (sql: SqlRunner) => Promise<T>) =>
    this.inTurn((connection) => inTransaction(connection, work))

  batch = (statements: readonly SqlStatement[]) => this.inTurn((connection) => connection.batch(statements))

  async close(): Promise<void> {
    if (this.closed) return
    await this.inTurn(async (connection) => {
      this.closed = true
      this.onClose()
      await connection.close()
    })
  }

  /** Takes the rows from memory to the file and goes on there; when that fails, all stays as it was. */
  moveTo(openFile: () => Promise<SqlConnection>, moveIn: DatabaseForm['moveIn']): Promise<void> {
    return this.inTurn(async (memory) => {
      const file = await openFile()
      try {
        if (moveIn) await inTransaction(file, (rows) => moveIn(runnerOver(memory), rows))
      } catch (error) {
        await file.close()
        throw error
      }
      this.connection = file
      runInAction(() => {
        this.kept = 'file'
      })
      await memory.close()
    })
  }

  private inTurn<T>(step: (connection: SqlConnection) => Promise<T>): Promise<T> {
    const turn = this.last.then(() => {
      if (this.closed) throw new Error('The database is closed')
      return step(this.connection)
    })
    this.last = turn.catch(() => {})
    return turn
  }
}
