import type { Box } from '#platform/boxes/Boxes.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { Files } from '#platform/files/Files.ts'
import type { Locks } from '#platform/locks/Locks.ts'
import type { App } from '../App.ts'

const UNKEPT_MS = 7 * 86_400_000
/** Nobody keeps what lies here, and it shrinks by itself. */
export const PHOTO_CACHE_FOLDER = 'chat_photos_v1'

/** Remembers who still needs a file of this phone. The file goes with its last keeper. */
export class KeptFiles {
  private readonly keepers: Box
  private readonly files: Files
  private readonly locks: Locks
  private readonly clock: Clock

  constructor(app: App) {
    const { boxes, files, locks, clock } = app.platform
    this.keepers = boxes.open('kept_files')
    this.files = files
    this.locks = locks
    this.clock = clock
  }

  keep(path: string, by: string): Promise<void> {
    return this.inTurn(() => this.keepers.put(entry(path, by), ''))
  }

  release(path: string, by: string): Promise<void> {
    return this.inTurn(async () => {
      await this.keepers.delete(entry(path, by))
      if ((await this.keepers.withPrefix(entry(path, ''))).length > 0) return
      // What can't be deleted now has no keeper, and goes with a later sweep.
      await this.files.delete(path).catch(() => {})
    })
  }

  /** Deletes what nobody keeps and nobody has written for a week: the leavings of pages that died. Once for each start. */
  sweep(): Promise<void> {
    return this.inTurn(async () => {
      const kept = new Set((await this.keepers.keys()).map((key) => key.slice(0, key.lastIndexOf('\n'))))
      const before = this.clock.now().getTime() - UNKEPT_MS
      for (const { path, changedAt } of await this.files.list()) {
        const isLeft = changedAt < before && !kept.has(path) && !path.startsWith(`${PHOTO_CACHE_FOLDER}/`)
        if (isLeft) await this.files.delete(path).catch(() => {})
      }
    })
  }

  /** Another window may keep a file in the moment in which this one finds it without a keeper. */
  private inTurn<T>(step: () => Promise<T>): Promise<T> {
    return this.locks.exclusive('kept_files', step)
  }
}

const entry = (path: string, by: string) => `${path}\n${by}`
