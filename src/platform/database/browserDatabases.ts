import { WorkerCalls } from '../workers/WorkerCalls.ts'
import type { Databases } from './Databases.ts'
import type { DatabaseCalls } from './databaseWorker.ts'
import type { SqlConnection } from './SqlConnection.ts'
import { SqlDatabases, type SqlSource } from './SqlDatabases.ts'

const OTHER_WINDOW_MS = 1000
/** A slow phone needs its time; only a fault needs longer than this. */
const OPENING_MS = 10_000

export const browserDatabases = (): Databases => new SqlDatabases(new WorkerSource())

/** SQLite in its worker, which loads with the first database and never before. */
class WorkerSource implements SqlSource {
  onLost = () => {}
  private readonly worker = new WorkerCalls(
    () => new Worker(new URL('./databaseWorker.ts', import.meta.url), { type: 'module', name: 'database' }),
    () => {
      // One that can't even begin is of no use to the files: another window may do better.
      if (this.turn?.isOurs && !this.turn.isUsed) {
        this.turn.end()
        this.turn = undefined
      }
      this.onLost()
    },
  )
  private turn: FilesTurn | undefined

  holdsFiles = async () => {
    const turn = this.lineUp()
    return (turn.isOurs || (await turn.inTime)) && within(OPENING_MS, this.takeFiles(turn))
  }
  whenFilesAreOurs = async () => {
    const turn = this.lineUp()
    await turn.come
    await this.takeFiles(turn)
  }
  openFile = async (name: string) => this.connectionTo(await this.call('openFile', name))
  openMemory = async () => this.connectionTo(await this.call('openMemory'))
  deleteFile = (name: string) => this.call('deleteFile', name)

  private lineUp(): FilesTurn {
    if (!this.turn) {
      // The worker loads meanwhile.
      this.call('load').catch(() => {})
      this.turn = new FilesTurn()
    }
    return this.turn
  }

  private async takeFiles(turn: FilesTurn): Promise<void> {
    await this.call('takeFiles')
    turn.isUsed = true
  }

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

/**
 * The window holds the files, not its worker. When that broke, a second window would get them: this one could keep nothing
 * more, and both would send what waits in them.
 */
class FilesTurn {
  isOurs = false
  /** Whether a worker has opened the files. */
  isUsed = false
  end = () => {}
  readonly come = new Promise<void>((come, fail) => {
    const hold = () => {
      this.isOurs = true
      come()
      return new Promise<void>((end) => {
        this.end = end
      })
    }
    navigator.locks.request('database files', hold).catch(fail)
  })
  readonly inTime = within(OTHER_WINDOW_MS, this.come)
}

const within = (ms: number, event: Promise<void>) =>
  Promise.race([
    event.then(
      () => true,
      () => false,
    ),
    new Promise<boolean>((late) => setTimeout(late, ms, false)),
  ])
