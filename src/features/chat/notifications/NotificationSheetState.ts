/*
 * Keeps the one status that the notification sheet shows. It starts as 'checking' and is replaced
 * by the push service's answer, either from a plain check or after trying to enable.
 */
import type { App } from '#core/App.ts'
import { Action } from '#core/async/Action.ts'
import { makeState } from '#core/makeState.ts'
import { FCMService, type PushStatus } from '#data/chat/push/FCMService.ts'

export class NotificationSheetState {
  status: PushStatus | 'checking' = 'checking'
  readonly enabling: Action
  readonly #push: FCMService

  constructor(app: App) {
    this.#push = app.get(FCMService)
    this.enabling = new Action(app)
    makeState(this, { enabling: false })
  }

  async check(): Promise<void> {
    this.show(await this.#push.status())
  }

  async enable(): Promise<void> {
    // A refusal of the user and a lost line look alike until one asks.
    const status = await this.enabling.run(async () => ((await this.#push.enable()) ? 'ready' : this.#push.status()))
    // Without a result from the run, the status shown before stays.
    if (status) this.show(status)
  }

  private show(status: PushStatus) {
    this.status = status
  }
}
