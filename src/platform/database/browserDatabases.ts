import { WorkerCalls } from '../workers/WorkerCalls.ts'
import type { Databases } from './Databases.ts'
import type { DatabaseCalls } from './databaseWorker.ts'
import type { SqlConnection } from './SqlConnection.ts'
import { SqlDatabases, type SqlSource } from './SqlDatabases.ts'

export const browserDatabases = (): Databases => new SqlDatabases(new WorkerSource())

/** SQLite in its worker, which loads with the first database and never before. */
class WorkerSource implements SqlSource {
  onLost = () => {}
  private readonly worker = new WorkerCalls(
    () => new Worker(new URL('./databaseWorker.ts', import.meta.url), { type: 'module', name: 'database' }),
    () => this.onLost(),
  )

  holdsFiles = () => this.call('holdsFiles')
  whenFilesAreOurs = () => this.call('whenFilesAreOurs')
  openFile = async (name: string) => this.connectionTo(await this.call('openFile', name))
  openMemory = async () => this.connectionTo(await this.call('openMemory'))
  deleteFile = (name: string) => this.call('deleteFile', name)

  private connectionTo(id: string): SqlConnection {
    return {
      all: (sql, values) => this.call('all', id, sql, values),
      batch: (statements) => this.call('batch', id, statements),
      close: () => this.call('close', id),
    }
  }

  private call<Name extends keyof DatabaseCalls>(
    call: Name,
    ...values: Parameters<DatabaseCalls[Name]>
  ): Promise<Awaited<ReturnType<DatabaseCalls[Name]>>> {
    return this.worker.send(call, values) as ReturnType<typeof this.call<Name>>
  }
}
