import { makeAutoObservable } from 'mobx'

/** Rises after a sale has changed. Whoever shows sales loads them anew. */
export class SalesTaazgi {
  revision = 0

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  raise() {
    this.revision += 1
  }
}
