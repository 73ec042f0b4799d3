import { makeState } from '#core/makeState.ts'
import type { Filters, StatusFilter } from './reviewOrder.ts'

/** Which rows of a bill are shown. */
export class ReviewFilters implements Filters {
  status: StatusFilter | undefined = undefined
  size: string | undefined = undefined

  constructor() {
    makeState(this)
  }

  get areOn(): boolean {
    return this.status !== undefined || this.size !== undefined
  }

  /** Chosen once more, a filter is off again. */
  toggleStatus(status: StatusFilter) {
    this.status = this.status === status ? undefined : status
  }

  toggleSize(size: string | undefined) {
    this.size = this.size === size ? undefined : size
  }

  clear() {
    this.status = undefined
    this.size = undefined
  }
}
