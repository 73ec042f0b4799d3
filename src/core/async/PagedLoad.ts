import type { App } from '../App.ts'
import { makeState } from '../makeState.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { Load } from './Load.ts'

/** One page, and where the next one begins; undefined after the last. */
export interface LoadedPage<T, Place = number> {
  readonly items: readonly T[]
  readonly next: Place | undefined
}

/** A `Load` of a long list, page after page. */
export class PagedLoad<T, Place = number> {
  readonly #pages: Load<LoadedPage<T, Place>>
  readonly #more: Load<true>
  #underWay: Promise<void> = Promise.resolve()

  /**
   * `read` gets no place for the first page, which alone is kept on the phone. By `idOf` each record is there once, also
   * when it moves to the next page between two calls; one without an id is always another one. What `read` answers of a
   * refusal is the server's reason.
   */
  constructor(
    app: App,
    read: (place: Place | undefined, kept: Pick<App, 'get'>) => Promise<LoadedPage<T, Place> | ApiResponse | undefined>,
    idOf: (item: T) => string,
  ) {
    const once = (items: readonly T[]) => [...new Map(items.map((item) => [idOf(item) || item, item])).values()]
    this.#pages = new Load(app, async (kept) => {
      const page = await read(undefined, kept)
      if (page instanceof ApiResponse) return page as ApiResponse<undefined>
      return page && { items: once(page.items), next: page.next }
    })
    this.#more = new Load(app, async () => {
      const before = this.#pages.value!
      const page = await read(before.next, app)
      if (page instanceof ApiResponse) return undefined
      // Else the list has begun anew, or is another person's.
      const fits = before === this.#pages.value && !this.isLoading
      // The first page stays as old as it is.
      if (page && fits) this.#pages.change(() => ({ items: once([...before.items, ...page.items]), next: page.next }))
      return page && true
    })
    makeState(this)
  }

  /** undefined before the first page. */
  get value(): readonly T[] | undefined {
    return this.#pages.value?.items
  }

  get readAt(): Date | undefined {
    return this.#pages.readAt
  }

  get isLoading(): boolean {
    return this.#pages.isLoading
  }

  /** The first page, or the renewal, has failed. */
  get hasFailed(): boolean {
    return this.#pages.hasFailed
  }

  /** Why that has failed. */
  get failure(): ApiResponse | undefined {
    return this.#pages.failure
  }

  get hasMore(): boolean {
    return this.#pages.value?.next !== undefined
  }

  get isLoadingMore(): boolean {
    return this.#more.isLoading
  }

  /** A further page has failed: `loadMore` asks for the same one again. */
  get hasMoreFailed(): boolean {
    return this.#more.hasFailed
  }

  /** From the beginning. What is there stays until the first page has come. */
  load(): Promise<void> {
    this.#more.take(true)
    this.#underWay = this.#pages.load()
    return this.#underWay
  }

  /**
   * The next page. A call while one is under way asks for none, and ends with it: whoever loads until there is no more
   * would else ask on and on without a pause, and the whole app stand still.
   */
  loadMore(): Promise<void> {
    if (this.hasMore && !this.isLoading && !this.isLoadingMore) this.#underWay = this.#more.load()
    return this.#underWay
  }

  /** Known from elsewhere, such as the answer to a change. What is under way still takes its place. */
  change(change: (items: readonly T[]) => readonly T[]) {
    this.#pages.change((page) => ({ ...page, items: change(page.items) }))
  }

  stop() {
    this.#more.stop()
    this.#pages.stop()
  }
}

/** Where the next page begins on a server that counts its pages, or at least fills them. */
export function nextPage(of: { page: number; count: number; size: number; pageCount: number | undefined }) {
  const pageCount = of.pageCount ?? of.page + (of.count >= of.size ? 1 : 0)
  return of.count > 0 && of.page < pageCount ? of.page + 1 : undefined
}
