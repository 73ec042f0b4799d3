import { makeAutoObservable, reaction } from 'mobx'

/** Counts up whenever this phone has changed what stands on a shop's shelves: what is shown of them is old then. */
export class StockTaazgi {
  revision = 0

  constructor() {
    makeAutoObservable(this, { onNews: false }, { autoBind: true })
  }

  raise() {
    this.revision += 1
  }

  /** The answer ends it. */
  onNews = (load: () => unknown): (() => void) =>
    reaction(
      () => this.revision,
      () => void load(),
    )
}
