import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { CallApi } from '#data/chat/calls/CallApi.ts'
import type { CallHistoryPage } from '#data/chat/calls/callRecords.ts'

/** Which page of the history, from 1 on. */
export interface CallHistoryQuery {
  readonly page: number
}

export const CALLS_ON_A_PAGE = 20

/** The pages of the history that have been seen: the same query finds the same one. */
export class CallHistory extends InApp {
  private readonly pages = new Map<number, Load<CallHistoryPage>>()

  at({ page }: CallHistoryQuery): Load<CallHistoryPage> {
    const known = this.pages.get(page)
    if (known) return known
    const load = new Load(this.app, () => this.app.get(CallApi).history(CALLS_ON_A_PAGE, page))
    this.pages.set(page, load)
    return load
  }
}
