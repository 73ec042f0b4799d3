/*
 * Holds the push status and whether enabling is under way. Both methods wait for the push service
 * and then write inside `runInAction`, since what follows an await is outside the action.
 */
import { makeAutoObservable, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { FCMService, type PushStatus } from '#data/push/FCMService.ts'

export class NotificationSheetState {
  status: PushStatus | 'checking' = 'checking'
  busy = false
  readonly #push: FCMService

  constructor(app: App) {
    this.#push = app.get(FCMService)
    makeAutoObservable(this, {}, { autoBind: true })
  }

  async check(): Promise<void> {
    const status = await this.#push.status()
    runInAction(() => {
      this.status = status
    })
  }

  async enable(): Promise<void> {
    this.busy = true
    const isReached = await this.#push.enable()
    // A refusal of the user and a lost line look alike until one asks.
    const status = isReached ? 'ready' : await this.#push.status()
    // Both change in one action, so no observer sees the new status with the button still busy.
    runInAction(() => {
      this.status = status
      this.busy = false
    })
  }
}
