import type { App } from '#core/App.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import type { Box } from '#platform/boxes/Boxes.ts'

/** The job that somebody has begun and not yet taken over. Another person on this phone doesn't see it. */
export class RememberedJob {
  private readonly box: Box
  private readonly session: AuthService
  private readonly key: string

  constructor(app: App, key: string) {
    this.box = app.platform.boxes.open('jobs')
    this.session = app.session
    this.key = key
  }

  /** What was kept: an id, or more about the job. */
  async read(): Promise<string | undefined> {
    const { owner } = this.session
    const kept = owner === undefined ? undefined : await this.box.get(this.keyOf(owner)).catch(() => undefined)
    return typeof kept === 'string' ? kept : undefined
  }

  /** Before the first poll: an app that was killed finds it again. On a phone that is full it is only followed now. */
  async keep(job: string): Promise<void> {
    const { owner } = this.session
    if (owner !== undefined) await this.box.put(this.keyOf(owner), job).catch(() => {})
  }

  /** Only when its result has been taken over, or the user throws it away. */
  async forget(): Promise<void> {
    const { owner } = this.session
    if (owner !== undefined) await this.box.delete(this.keyOf(owner)).catch(() => {})
  }

  private keyOf = (owner: string) => `${this.key}|${owner}`
}
