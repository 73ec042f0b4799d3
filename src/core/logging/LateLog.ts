import { InApp } from '../InApp.ts'
import type { RingLog } from './RingLog.ts'

/** The ring log for code of the first seconds: it is large, and comes when there is something to write. */
export class LateLog extends InApp {
  private readonly load: () => Promise<RingLog> = async () => this.app.get((await import('./RingLog.ts')).RingLog)

  /** In the order of the calls. */
  write(entry: (log: RingLog) => void): void {
    this.load().then(entry, () => {})
  }
}
