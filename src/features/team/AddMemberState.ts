import { makeAutoObservable, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { normalizeIndianMobile } from '#core/phone/indianMobile.ts'
import { ApiException } from '#core/server/ApiException.ts'
import { AuthProvider } from '#data/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { PhoneConflictException } from '#data/team/PhoneConflictException.ts'
import { roleLabel } from '#data/team/roleLabel.ts'
import { mayGiveRole, rolesToGive } from '#data/team/teamRules.ts'
import { teamTexts } from '#data/team/texts/index.ts'
import type { UserItem } from '#data/team/UserItem.ts'
import { UserManagementProvider } from '#data/team/UserManagementProvider.ts'
import { UserManagementService } from '#data/team/UserManagementService.ts'
import type { CreateUserRequest } from '#data/team/userRequests.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { MemberForm } from './MemberForm.ts'
import { memberErrorText } from './memberErrorText.ts'

/** A new member, from the form to the team. */
export class AddMemberState {
  readonly form: MemberForm
  phone = ''
  readonly adding: Action
  /** The number of a try that got no answer: it may have been added. */
  #unanswered: string | undefined
  readonly #team: UserManagementProvider
  readonly #service: UserManagementService
  readonly #auth: AuthProvider
  readonly #shops: ShopSelectionProvider
  readonly #bhasha: Bhasha

  constructor(app: App) {
    this.form = new MemberForm(app, { name: '', role: 'salesman', shopIds: [] })
    this.#team = app.get(UserManagementProvider)
    this.#service = app.get(UserManagementService)
    this.#auth = app.get(AuthProvider)
    this.#shops = app.get(ShopSelectionProvider)
    this.#bhasha = app.get(Bhasha)
    this.adding = new Action(app)
    makeAutoObservable(this, { form: false, adding: false }, { autoBind: true })
  }

  /** Chooses shops as soon as they are known, until the answer is called. */
  start(): () => void {
    void this.#shops.ensureLoaded()
    // By their ids: the same shops, loaded once more, undo no choice.
    return reaction(
      () => this.#shops.shops.map(({ id }) => id).join(),
      () => {
        const { shops, selectedShop } = this.#shops
        this.form.setShop(shops.length === 1 ? shops[0]!.id : selectedShop?.id)
        this.form.setShops(shops.map(({ id }) => id))
      },
      { fireImmediately: true },
    )
  }

  get roles(): readonly string[] {
    return rolesToGive(this.#auth.user?.role)
  }

  setPhone(phone: string) {
    this.phone = phone
  }

  /** "hasAccount": the number's holder has to agree first. */
  add(): Promise<'added' | 'hasAccount' | undefined> {
    const { problem, request } = this
    return this.adding.run(async () => {
      if (problem) return new Refusal(problem)
      const result = await this.send(request)
      return typeof result === 'string' ? result : new Refusal(memberErrorText(this.#bhasha, result.failure))
    })
  }

  /** With the proof of the number. Throws an `ApiException`. */
  async join(request: CreateUserRequest, idToken: string, makeDefault: boolean): Promise<void> {
    // While the code was checked, another person may have signed in: it would be his team.
    if (!this.adding.isCurrent) throw ApiException.network('')
    try {
      await this.#service.joinExisting(request, idToken, makeDefault)
    } catch (error) {
      const isConflict = error instanceof ApiException && error.statusCode === 409
      if (!isConflict || !(await this.wasAdded(request))) {
        this.remember(request, error)
        throw error
      }
    }
    if (this.adding.isCurrent) void this.#team.loadTeam()
  }

  get request(): CreateUserRequest {
    const { firstName, lastName, role, shopId, chosenShopIds } = this.form
    const username = normalizeIndianMobile(this.phone) ?? ''
    return {
      username,
      firstName,
      lastName,
      phone: `+91${username}`,
      role,
      isActive: true,
      ...(role === 'salesman' && shopId !== undefined && { shopId }),
      ...(role === 'executive' && { shopIds: chosenShopIds }),
    }
  }

  /** The company, the role and the shops that somebody is asked to join. */
  summaryOf({ role, shopId, shopIds = [] }: CreateUserRequest): string {
    const shops = this.#shops.shops.filter(({ id }) => id === shopId || shopIds.includes(id))
    const parts = [this.#auth.user?.tenantName, roleLabel(this.#bhasha, role), shops.map(({ name }) => name).join(', ')]
    return parts.filter(Boolean).join(' · ')
  }

  private get problem(): string | undefined {
    const t = this.#bhasha.of(teamTexts)
    if (!mayGiveRole(this.#auth.user?.role, this.form.role)) return t.cannotAddStaff
    if (this.form.nameProblem) return this.form.nameProblem
    return normalizeIndianMobile(this.phone) ? this.form.shopProblem : t.mobileNumberRule
  }

  private async send(request: CreateUserRequest): Promise<'added' | 'hasAccount' | { failure?: ApiException }> {
    // Without the team, nobody can tell afterwards whether somebody was added just now.
    if (!this.#team.users.length) await this.#team.loadTeam()
    if (!this.#team.users.length) return { failure: ApiException.network('') }
    // A browser may send the request again by itself when the line breaks, and shows only the second answer.
    const isNew = this.isNew(request)
    try {
      if (await this.#team.createUser(request)) return 'added'
      this.remember(request, this.#team.lastCreateException)
      return { failure: this.#team.lastCreateException }
    } catch (error) {
      if (!(error instanceof PhoneConflictException)) throw error
      if (!isNew) return 'hasAccount'
      this.#unanswered = request.username
      const wasAdded = await this.wasAdded(request)
      if (wasAdded === undefined) return { failure: ApiException.network('') }
      return wasAdded ? this.complete(request) : 'hasAccount'
    }
  }

  /** Since the try that has added him, his name or his shops may have been chosen anew. */
  private async complete(request: CreateUserRequest): Promise<'added' | { failure?: ApiException }> {
    const { firstName, lastName, shopId, shopIds } = request
    const changes = { firstName, lastName, ...(shopId && { shopId }), ...(shopIds && { shopIds }) }
    const isDone = await this.#team.updateUser(this.findInTeam(request)!.id, changes)
    return isDone ? 'added' : { failure: this.#team.lastException }
  }

  private remember(request: CreateUserRequest, failure: unknown) {
    const status = failure instanceof ApiException ? failure.statusCode : undefined
    if ((status === undefined || status >= 500) && this.isNew(request)) this.#unanswered = request.username
  }

  /** Nobody of the team has had this number. Whoever has it now was added from here. */
  private isNew({ username }: CreateUserRequest): boolean {
    return this.#unanswered === username || !this.#team.users.some((user) => numberOf(user) === username)
  }

  /** Whether a try without an answer has done its work; undefined while nobody can say. */
  private async wasAdded(request: CreateUserRequest): Promise<boolean | undefined> {
    if (this.#unanswered !== request.username) return false
    await this.#team.loadTeam()
    if (this.#team.list.hasFailed) return undefined
    return this.findInTeam(request) !== undefined
  }

  private findInTeam({ username, role }: CreateUserRequest): UserItem | undefined {
    return this.#team.users.find((user) => user.role === role && numberOf(user) === username)
  }
}

const numberOf = ({ phone, username }: UserItem) => normalizeIndianMobile(phone ?? username)
