import { makeAutoObservable } from 'mobx'

/** Counts up whenever this phone has brought bottles into a shop: what is shown of its shelves is old then. */
export class StockTaazgi {
  revision = 0

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  raise() {
    this.revision += 1
  }
}
