import init, { type SAHPoolUtil, type Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import { answerCalls } from '../workers/answerCalls.ts'
import type { SqlStatement, SqlValue } from './Databases.ts'
import { SqliteConnection } from './SqliteConnection.ts'

/** A database with its log and its journal, and one to spare. */
const FILES_FOR_ONE = 4
const MOST_TRIES = 4
const LONGEST_PAUSE_MS = 2000

const loading = init()
// Seen by the page as the end of this worker: the next opening tries with a new one.
loading.catch((error) =>
  setTimeout(() => {
    throw error
  }),
)
const connections = new Map<string, SqliteConnection>()
let pool: SAHPoolUtil | undefined
let taking: Promise<void> | undefined
let lastOpening: Promise<unknown> = Promise.resolve()

const calls = {
  load: async () => void (await loading),
  /** For the window that holds them. */
  takeFiles: () => {
    taking ??= loading.then(openPool).then((opened) => {
      pool = opened
    })
    return taking
  },
  openFile: (name: string) => {
    const opening = lastOpening.then(async () => {
      if (!pool) throw new Error('The database files are not ours')
      // A full phone has no place for more files. What lies in those that are there can still be read.
      await pool.reserveMinimumCapacity(pool.getFileCount() + FILES_FOR_ONE).catch(() => {})
      const sqlite = new pool.OpfsSAHPoolDb(`/${name}`)
      // Without shared memory SQLite writes its log only for a sole owner, and must know that first.
      sqlite.exec('PRAGMA locking_mode=EXCLUSIVE; PRAGMA journal_mode=WAL; PRAGMA temp_store=MEMORY')
      return keep(new SqliteConnection(sqlite))
    })
    lastOpening = opening.catch(() => {})
    return opening
  },
  openMemory: async () => keep(new SqliteConnection(new (await loading).oo1.DB(':memory:'))),
  deleteFile: async (name: string) => {
    if (!pool) throw new Error('The database files are not ours')
    for (const end of ['', '-wal', '-journal']) pool.unlink(`/${name}${end}`)
  },
  all: (id: string, sql: string, values?: readonly SqlValue[]) => get(id).all(sql, values),
  batch: (id: string, statements: readonly SqlStatement[]) => get(id).batch(statements),
  close: (id: string) => {
    const connection = get(id)
    connections.delete(id)
    return connection.close()
  },
}
export type DatabaseCalls = typeof calls

/** Whoever still asks for a connection of a worker that has broken must not get another one. */
function keep(connection: SqliteConnection): string {
  const id = crypto.randomUUID()
  connections.set(id, connection)
  return id
}

function get(id: string): SqliteConnection {
  const connection = connections.get(id)
  if (!connection) throw new Error('The database is closed')
  return connection
}

async function openPool(sqlite: Sqlite3Static): Promise<SAHPoolUtil> {
  const options = {
    name: 'databases',
    // Else the pool answers a failed opening by deleting its own files, and remembers the failure for good.
    preserveOnInitFailure: true,
    forceReinitIfPreviouslyFailed: true,
  }
  for (let tried = 1; ; tried++) {
    try {
      return await sqlite.installOpfsSAHPoolVfs(options)
    } catch (error) {
      if (error instanceof DOMException && error.name === 'QuotaExceededError') skipTrialFile()
      // A window that has just been closed may not have let go of its files yet. Other faults seldom pass.
      const isHeld = error instanceof DOMException && error.name === 'NoModificationAllowedError'
      if (!isHeld && tried === MOST_TRIES) throw error
      await new Promise((done) => setTimeout(done, Math.min(50 * 2 ** tried, LONGEST_PAUSE_MS)))
    }
  }
}

answerCalls(calls)

/**
 * The pool begins by making a file, only to see how the browser does it. On a full phone that fails, and what waits in
 * its databases to be sent would be neither seen nor sent.
 */
function skipTrialFile() {
  const folder = FileSystemDirectoryHandle.prototype
  const { getFileHandle, removeEntry } = folder
  const isTrial = (name: string) => name.startsWith('.opfs-sahpool-sync-check-')
  const trial = { createSyncAccessHandle: async () => ({ close: () => {} }) } as unknown as FileSystemFileHandle
  folder.getFileHandle = async function (name, options) {
    return isTrial(name) ? trial : getFileHandle.call(this, name, options)
  }
  folder.removeEntry = async function (name, options) {
    if (!isTrial(name)) await removeEntry.call(this, name, options)
  }
}
