/*
 * Holds the team as the screens see it: a list that is either everybody or one page, the counts,
 * the filters and the last failures. Loads go through one `Load`, which asks the service for
 * whatever `#page` says at that time. Writes share one path that puts the server's answer into the
 * list without loading it again and keeps an `ApiException` for the screen. Work that outlives its
 * session leaves this state alone.
 */
import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiException } from '#core/server/ApiException.ts'
import { isFound } from '#core/text/isFound.ts'
import type { UserItem } from './UserItem.ts'
import { UserManagementService } from './UserManagementService.ts'
import { countUsers, type UserStats } from './UserStats.ts'
import type { CreateUserRequest, UpdateUserRequest } from './userRequests.ts'

/**
 * One shared array, so that `users` stays the same object as long as nothing is loaded.
 */
const NOBODY: readonly UserItem[] = []

/** Everybody, or one page of them. */
interface Listed {
  readonly users: readonly UserItem[]
  readonly page: number
  readonly totalCount: number
}

/** The team, for every screen that shows it. */
export class UserManagementProvider extends InApp {
  readonly list: Load<Listed>
  stats: UserStats | undefined = undefined
  searchQuery = ''
  /** A role, or "all". */
  roleFilter = 'all'
  /** Why the last try to add somebody has failed. */
  lastCreateException: ApiException | undefined = undefined
  /** The same of the last change or removal. */
  lastException: ApiException | undefined = undefined
  /** The only one that is listed. */
  #page: number | undefined
  readonly #service = this.app.get(UserManagementService)
  readonly #session = this.app.session

  constructor(app: App) {
    super(app)
    this.list = new Load(app, (kept) => {
      const service = kept.get(UserManagementService)
      // Without a page number it walks through all pages. Page 0 would count as none too, as pages
      // begin at 1.
      return this.#page ? service.getUsers(this.#page) : everybody(service)
    })
    // The answers are observed by reference: they are replaced as a whole, and a change inside one
    // would go unnoticed.
    makeState(this, {
      list: false,
      stats: observableRef,
      lastCreateException: observableRef,
      lastException: observableRef,
    })
    app.session.onChange(this.forgetUser)
  }

  get users(): readonly UserItem[] {
    return this.list.value?.users ?? NOBODY
  }

  get totalCount(): number {
    return this.list.value?.totalCount ?? 0
  }

  get currentPage(): number {
    return this.list.value?.page ?? 1
  }

  get isLoading(): boolean {
    return this.list.isLoading
  }

  /** Everybody, from all pages. Until the last one is there, and when one fails, the list before stays. */
  loadTeam(): Promise<void> {
    return this.load(undefined)
  }

  /** One page in place of the list. */
  loadUsers(page = 1): Promise<void> {
    return this.load(page)
  }

  refreshUsers(): Promise<void> {
    return this.loadUsers(this.currentPage)
  }

  async loadStats(): Promise<void> {
    // Taken before the request: after the `await` it could only compare the new session with
    // itself.
    const isSameSession = this.#session.sameAsNow()
    // One large page of up to 1000 instead of the list, which may hold just one page.
    const stats = countUsers((await this.#service.getUsers(1, 1000))?.users ?? [])
    if (!isSameSession()) return
    runInAction(() => {
      this.stats = stats
    })
  }

  /** Rejects with a `PhoneConflictException` only. */
  async createUser(user: CreateUserRequest, id: EntryId): Promise<boolean> {
    // Cleared before asking, so that a new try doesn't show why the one before has failed.
    this.lastCreateException = undefined
    return this.change(
      () => this.#service.createUser(user, id),
      (created) => {
        // Put in front, where it is seen at once, and counted: 45 in total become 46.
        this.listNow([created, ...this.users], 1)
        this.countAgain()
      },
      (failure) => {
        this.lastCreateException = failure
      },
    )
  }

  async updateUser(id: string, changes: UpdateUserRequest, requestId: EntryId): Promise<boolean> {
    this.lastException = undefined
    return this.change(
      () => this.#service.updateUser(id, changes, requestId),
      (changed) => {
        // The server's answer replaces the entry in its place. Somebody who isn't on the page in
        // view changes nothing here.
        this.listNow(this.users.map((user) => (user.id === id ? changed : user)))
        if (changes.isActive !== undefined) this.countAgain()
      },
      this.keepFailure,
    )
  }

  async deleteUser(id: string): Promise<boolean> {
    this.lastException = undefined
    return this.change(
      () => this.#service.deleteUser(id),
      () => {
        // The total goes down by one even when the list is just a page. The service also takes a
        // 404 as removed, so a second try ends here too.
        this.listNow(
          this.users.filter((user) => user.id !== id),
          -1,
        )
        this.countAgain()
      },
      this.keepFailure,
    )
  }

  /**
   * Both conditions must hold, and they see only what is loaded: with one page listed, nobody from
   * another page is found.
   */
  get filteredUsers(): readonly UserItem[] {
    return this.users.filter(({ firstName, lastName, username, email, phone, role }) => {
      const isOfRole = this.roleFilter === 'all' || role === this.roleFilter
      return isOfRole && isFound(this.searchQuery, firstName, lastName, username, email, phone)
    })
  }

  setSearchQuery(text: string) {
    this.searchQuery = text
  }

  setRoleFilter(role: string) {
    this.roleFilter = role
  }

  private load(page: number | undefined): Promise<void> {
    // Must be set before `load()`, whose callback reads it to choose between one page and
    // everybody.
    this.#page = page
    return this.list.load()
  }

  private listNow(users: readonly UserItem[], more = 0) {
    this.list.change((list) => ({ ...list, users, totalCount: list.totalCount + more }))
  }

  /** What one person has begun changes nothing that another one sees. */
  private async change<T>(
    ask: () => Promise<T>,
    take: (answer: T) => void,
    fail: (failure: ApiException) => void,
  ): Promise<boolean> {
    // Remembers whose session this is before anything is sent; `show` asks again after the answer.
    const isSameSession = this.#session.sameAsNow()
    const show = (what: () => void) => isSameSession() && runInAction(what)
    try {
      const answer = await ask()
      show(() => take(answer))
      // Tells that the server did it, even if the session has changed and nothing was shown.
      return true
    } catch (error) {
      // A `PhoneConflictException` is no `ApiException`, so it leaves here for the caller and
      // `lastCreateException` stays empty.
      if (!(error instanceof ApiException)) throw error
      show(() => fail(error))
      return false
    }
  }

  private keepFailure(failure: ApiException) {
    this.lastException = failure
  }

  /** Only where somebody looks at the counts: they cost another load of the whole team. */
  private countAgain() {
    // Not awaited: the write is reported as done without waiting for new counts.
    if (this.stats) void this.loadStats()
  }

  private forgetUser() {
    this.stats = undefined
    this.searchQuery = ''
    this.roleFilter = 'all'
    this.lastCreateException = undefined
    this.lastException = undefined
  }
}

/**
 * Collects the pages one after the other: 45 members at 20 a page take three requests. Keyed by
 * id, somebody who slips to the next page in the meantime is listed once, with the later data. One
 * page without an answer gives up the whole, so that a part never passes for everybody.
 */
export async function everybody(service: UserManagementService): Promise<Listed | undefined> {
  const everybody = new Map<string, UserItem>()
  for (let page = 1; ; page++) {
    const answer = await service.getUsers(page)
    if (!answer) return undefined
    for (const user of answer.users) everybody.set(user.id, user)
    // An empty page ends it as well, or a page count that is too high would cause needless
    // requests.
    const isLast = page >= answer.totalPages || answer.users.length === 0
    // The total is the one the last page told. Page 1 stands for the whole list.
    if (isLast) return { ...answer, page: 1, users: [...everybody.values()] }
  }
}
