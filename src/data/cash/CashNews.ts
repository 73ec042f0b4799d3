import { makeAutoObservable } from 'mobx'

/** Rises when cash has moved of which no group tells: the user has decided about it, or a push says so. */
export class CashNews {
  revision = 0

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  raise() {
    this.revision += 1
  }
}
