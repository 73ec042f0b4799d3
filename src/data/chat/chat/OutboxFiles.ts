import { KeptFiles } from '#core/files/KeptFiles.ts'
import { InApp } from '#core/InApp.ts'
import { pathFor } from './OutgoingMessage.ts'

const KEEPER = 'chat:'
const keeperOf = (clientMsgId: string) => KEEPER + clientMsgId

/** The files of messages on their way: each stays on the phone as long as its message waits. */
export class OutboxFiles extends InApp {
  private readonly files = this.app.platform.files
  private readonly keptFiles = this.app.get(KeptFiles)
  /** Since the start, those too that are just being written down. */
  private readonly taken = new Set<string>()

  /** Answers their paths. What takes each step back is added to `undo` before the step is done. */
  async keep(files: readonly (File | string)[], id: string, undo: (() => Promise<void>)[]): Promise<string[]> {
    this.taken.add(id)
    const by = keeperOf(id)
    const paths: string[] = []
    for (const [index, file] of files.entries()) {
      const isThere = typeof file === 'string'
      const path = isThere ? file : pathFor(id, index, file.name)
      // One that was there before belongs to whoever gave it, until the message has been taken.
      undo.push(() => (isThere ? this.keptFiles.forget(path, by) : this.keptFiles.release(path, by)))
      await this.keptFiles.keep(path, by)
      if (!isThere) await this.files.write(path, file)
      paths.push(path)
    }
    return paths
  }

  async release(paths: readonly string[], id: string): Promise<void> {
    for (const path of paths) await this.keptFiles.release(path, keeperOf(id)).catch(() => {})
  }

  /**
   * Once for each start: a page may have died between a message's end and that of its files. What has gone for certain
   * goes at once; another window may just be writing down the rest.
   */
  async sweep(waiting: ReadonlySet<string>, hasGone: (id: string) => Promise<boolean>): Promise<void> {
    const idOf = (by: string) => by.slice(KEEPER.length)
    const isLeft = (by: string) => !waiting.has(idOf(by)) && !this.taken.has(idOf(by))
    for (const { path, by } of await this.keptFiles.keptBy(KEEPER)) {
      if (isLeft(by) && (await hasGone(idOf(by)))) await this.release([path], idOf(by))
    }
    await this.keptFiles.sweep((by) => by.startsWith(KEEPER) && isLeft(by))
  }
}
