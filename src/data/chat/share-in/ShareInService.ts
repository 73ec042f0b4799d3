import { KeptFiles } from '#core/files/KeptFiles.ts'
import { InApp } from '#core/InApp.ts'
import type { Platform } from '#platform/Platform.ts'
import { dropShare, forgetShare, readShare } from './pendingShare.ts'
import { SharedPayload } from './SharedPayload.ts'

/** A share that this window shows. Until a group has it, or the user doesn't want it, it would be there after a restart. */
export interface TakenShare {
  readonly payload: SharedPayload
  /** false: another share has taken its place, and its files are gone. */
  isWaiting(): Promise<boolean>
  /** A group has what a chat can take. */
  settle(): Promise<void>
  /** The user doesn't want it. */
  drop(): Promise<void>
  /** This window is done with it: others may show it, if it still waits. */
  release(): void
}

const KEEPER = 'share'

export class ShareInService extends InApp {
  private readonly phone: Platform = this.app.platform
  private readonly session = this.app.session
  private readonly keptFiles = this.app.get(KeptFiles)

  /** undefined: nothing waits, or another window shows it already. */
  async take(): Promise<TakenShare | undefined> {
    const { boxes, clock, locks } = this.phone
    const note = await readShare(boxes)
    if (note === undefined) return undefined
    const now = clock.now()
    const payload = SharedPayload.read(note, now)
    if (!payload) return void (await forgetShare(boxes))
    // Another window may just be signing somebody else in.
    const isOfOther = payload.owner !== undefined && payload.owner !== this.session.owner
    if (isOfOther || payload.isStale(now)) return void (await dropShare(this.phone))
    const release = await locks.tryHold(`share ${payload.id}`)
    if (!release) return undefined
    const isWaiting = async () => (await readShare(boxes)) === note
    // The other window may have been done with it in this very moment.
    if (!(await isWaiting())) return void release()
    const end = async (paths: readonly string[]) => {
      if (!(await isWaiting())) return
      await forgetShare(boxes)
      for (const path of paths) await this.keptFiles.release(path, KEEPER)
    }
    return {
      payload,
      isWaiting,
      settle: () => end(payload.unsupportedFiles.map(({ path }) => path)),
      drop: () => end(payload.files.map(({ path }) => path)),
      release,
    }
  }
}
