import { DAY_MS } from '#core/time/businessDay.ts'
import type { Box } from '#platform/boxes/Boxes.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { Files } from '#platform/files/Files.ts'
import type { Locks } from '#platform/locks/Locks.ts'
import type { App } from '../App.ts'

const UNKEPT_MS = 7 * DAY_MS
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

  /** What is kept by those whose name begins so. */
  async keptBy(keepers: string): Promise<{ path: string; by: string }[]> {
    return (await this.keepers.keys()).map(partsOf).filter(({ by }) => by.startsWith(keepers))
  }

  /** Takes a `keep` back. The file stays, also when nobody else has kept it yet. */
  forget(path: string, by: string): Promise<void> {
    return this.inTurn(() => this.keepers.delete(entry(path, by)))
  }

  /**
   * Deletes what nobody keeps and nobody has written for a week: the leavings of pages that died. Once for each start.
   * `isGone` tells of keepers that died before they could release.
   */
  sweep(isGone: (by: string) => boolean = () => false): Promise<void> {
    return this.inTurn(async () => {
      const kept = new Map<string, string[]>()
      for (const key of await this.keepers.keys()) {
        const { path, by } = partsOf(key)
        kept.set(path, [...(kept.get(path) ?? []), by])
      }
      const before = this.clock.now().getTime() - UNKEPT_MS
      for (const { path, changedAt } of await this.files.list()) {
        const keepers = kept.get(path) ?? []
        const isLeft = changedAt < before && keepers.every(isGone) && !path.startsWith(`${PHOTO_CACHE_FOLDER}/`)
        if (!isLeft) continue
        await this.files.delete(path).catch(() => {})
        for (const by of keepers) await this.keepers.delete(entry(path, by))
      }
    })
  }

  /** Another window may keep a file in the moment in which this one finds it without a keeper. */
  private inTurn<T>(step: () => Promise<T>): Promise<T> {
    return this.locks.exclusive('kept_files', step)
  }
}

const entry = (path: string, by: string) => `${path}\n${by}`
function partsOf(key: string) {
  const end = key.lastIndexOf('\n')
  return { path: key.slice(0, end), by: key.slice(end + 1) }
}
