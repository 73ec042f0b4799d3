import { actionBound, makeObservable, observable } from 'mobx'
import type { App } from './App.ts'
import { ApiClient } from './server/ApiClient.ts'

/** Rises when something has changed, for whoever shows it and should ask anew. Each subject has a class of its own. */
export abstract class Revision {
  revision = 0
  readonly #server: ApiClient

  constructor(app: App) {
    this.#server = app.get(ApiClient)
    makeObservable(this, { revision: observable, raise: actionBound })
  }

  raise() {
    this.#server.expectNews()
    this.revision += 1
  }

  /** Rises once this write is saved, and answers how it has ended. */
  async after<End>(write: Promise<End>): Promise<End> {
    const end = await write
    if (end === 'saved') this.raise()
    return end
  }
}
