import { reaction } from 'mobx'
import { Revision } from '#core/Revision.ts'

/** Counts up whenever this phone has changed what stands on a shop's shelves: what is shown of them is old then. */
export class StockTaazgi extends Revision {
  /** The answer ends it. */
  onNews = (load: () => unknown): (() => void) =>
    reaction(
      () => this.revision,
      () => void load(),
    )
}
