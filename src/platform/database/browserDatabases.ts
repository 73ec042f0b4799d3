import type { Databases } from './Databases.ts'
import type { DatabaseCalls } from './databaseWorker.ts'
import type { SqlConnection } from './SqlConnection.ts'
import { SqlDatabases, type SqlSource } from './SqlDatabases.ts'

export const browserDatabases = (): Databases => new SqlDatabases(new WorkerSource())

/** SQLite in its worker, which loads with the first database and never before. */
class WorkerSource implements SqlSource {
  private worker: Worker | undefined
  private readonly waiting = new Map<number, PromiseWithResolvers<unknown>>()
  private lastId = 0

  holdsFiles = () => this.call('holdsFiles')
  whenFilesAreOurs = () => this.call('whenFilesAreOurs')
  openFile = async (name: string) => this.connectionTo(await this.call('openFile', name))
  openMemory = async () => this.connectionTo(await this.call('openMemory'))
  deleteFile = (name: string) => this.call('deleteFile', name)

  private connectionTo(id: number): SqlConnection {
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
    this.worker ??= this.start()
    const answer = Promise.withResolvers<unknown>()
    this.lastId += 1
    this.waiting.set(this.lastId, answer)
    this.worker.postMessage({ id: this.lastId, call, values })
    return answer.promise as ReturnType<typeof this.call<Name>>
  }

  private start(): Worker {
    const worker = new Worker(new URL('./databaseWorker.ts', import.meta.url), { type: 'module', name: 'database' })
    worker.onmessage = ({ data: { id, answer, error } }) => {
      const waiting = this.waiting.get(id)
      this.waiting.delete(id)
      if (error === undefined) waiting?.resolve(answer)
      else waiting?.reject(new Error(error))
    }
    worker.onerror = (event) => {
      worker.terminate()
      this.worker = undefined
      for (const { reject } of this.waiting.values()) reject(new Error(event.message || 'SQLite could not be loaded'))
      this.waiting.clear()
    }
    return worker
  }
}
