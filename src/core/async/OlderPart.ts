import type { Load } from './Load.ts'

/** How far back a list goes whose call answers older entries only together with the newer ones. */
export class OlderPart {
  /** So many pages are wanted, from the newest on. */
  wanted = 1
  #shown = 1
  #hasMore = false

  /** For the answer to so many pages. When the user has asked for more meanwhile, a newer load is under way. */
  came(pages: number, hasMore: boolean): void {
    if (pages !== this.wanted) return
    this.#shown = pages
    this.#hasMore = hasMore
  }

  /** For the `MoreButton` below this list. It loads older entries, or the same ones once more when they failed. */
  of(list: Pick<Load<unknown>, 'isLoading' | 'hasFailed' | 'load'>) {
    const isGrowing = this.wanted > this.#shown
    return {
      isLoading: false,
      hasMore: this.#hasMore,
      isLoadingMore: isGrowing && list.isLoading,
      hasMoreFailed: isGrowing && list.hasFailed,
      loadMore: (): Promise<void> => {
        this.wanted = this.#shown + 1
        return list.load()
      },
    }
  }
}
