import { compareStructural, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { endAll } from '#core/async/endAll.ts'
import { keepUntilOver } from '#core/drafts/keepUntilOver.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { normalizeIndianMobile } from '#core/phone/indianMobile.ts'
import { ApiException } from '#core/server/ApiException.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { MemberForm } from '#data/people/team/MemberForm.ts'
import { memberErrorText } from '#data/people/team/memberErrorText.ts'
import { PhoneConflictException } from '#data/people/team/PhoneConflictException.ts'
import { mayGiveRole, rolesToGive } from '#data/people/team/teamRules.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import type { UserItem } from '#data/people/team/UserItem.ts'
import { UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import { UserManagementService } from '#data/people/team/UserManagementService.ts'
import type { CreateUserRequest } from '#data/people/team/userRequests.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'

interface Shops {
  readonly shopId: string | undefined
  readonly shopIds: readonly string[]
}

const NO_SHOPS: Shops = { shopId: undefined, shopIds: [] }

/** A new member, from the form to the team. */
export class AddMemberState extends InApp {
  readonly form: MemberForm
  phone = ''
  readonly adding: Action
  readonly work: Work
  /** The number of a try that got no answer: it may have been added. */
  private unanswered: string | undefined = undefined
  /** He was added or given up: the next one begins empty. */
  private isOver = false
  readonly #team = this.app.get(UserManagementProvider)
  readonly #service = this.app.get(UserManagementService)
  readonly #auth = this.app.get(AuthProvider)
  readonly #shops = this.app.get(ShopSelectionProvider)
  readonly #bhasha = this.app.get(Bhasha)

  constructor(app: App) {
    super(app)
    this.form = new MemberForm(app, { name: '', role: 'salesman', shopIds: [] })
    this.adding = new Action(app)
    // As an action, `start` would choose no shop before its end, and take that for the user's doing.
    const { form } = this
    this.work = new Work(() => {
      const { phone, unanswered, chosenShops } = this
      return { name: form.name, phone, role: form.role, ...chosenShops, unanswered }
    })
    makeState(this, { form: false, adding: false, start: false })
  }

  /**
   * Chooses shops as soon as they are known, and begins with what was typed when the app ended, or when its user was led
   * elsewhere. The answer ends it.
   */
  start(): () => void {
    const { form } = this
    void this.#shops.ensureLoaded()
    return endAll([
      reaction(() => this.usualShops, this.followShops, { equals: compareStructural, fireImmediately: true }),
      keepUntilOver(this.app, {
        form: 'member',
        isOver: () => this.isOver,
        work: this.work,
        bringBack: (typed) => {
          form.setName(typed.required('text', 'name'))
          this.setPhone(typed.required('text', 'phone'))
          form.setRole(typed.required('text', 'role'))
          if (typed.text('shopId')) form.setShop(typed.text('shopId'))
          if (typed.value('shopIds')) form.setShops(typed.texts('shopIds'))
          this.unanswered = typed.text('unanswered')
          this.followShops(this.usualShops, this.usualShops)
        },
      }),
    ])
  }

  /** Nothing of it comes back. */
  forget() {
    this.isOver = true
  }

  /** Where somebody works until it is said otherwise. */
  private get usualShops(): Shops {
    const { shops, selectedShop } = this.#shops
    return {
      shopId: shops.length === 1 ? shops[0]!.id : selectedShop?.id,
      shopIds: shops.map(({ id }) => id).sort(),
    }
  }

  /** Where nothing was chosen, and where the chosen shop is there no more. */
  private followShops(now: Shops, before: Shops = NO_SHOPS) {
    const { form } = this
    const isThere = (id = '') => now.shopIds.includes(id)
    if (!now.shopIds.length) return
    if (form.shopId === before.shopId || !isThere(form.shopId)) form.setShop(now.shopId)
    const isAsBefore = form.chosenShopIds.join() === before.shopIds.join()
    form.setShops(isAsBefore ? now.shopIds : form.chosenShopIds.filter(isThere))
  }

  /** What the user has chosen himself. */
  private get chosenShops(): Partial<Shops> {
    const { shopId, chosenShopIds: shopIds } = this.form
    const usual = this.usualShops
    return {
      ...(shopId !== usual.shopId && { shopId }),
      ...(shopIds.join() !== usual.shopIds.join() && { shopIds }),
    }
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
      if (result === 'added') this.forget()
      return typeof result === 'string' ? result : new Refusal(memberErrorText(this.#bhasha, result.failure))
    })
  }

  /** With the proof of the number. Throws an `ApiException`. */
  async join(request: CreateUserRequest, idToken: string, makeDefault: boolean): Promise<void> {
    // While the code was checked, another person may have signed in: it would be his team.
    if (!this.adding.isCurrent) throw new ApiException(ApiResponse.notSent())
    try {
      await this.#service.joinExisting(request, idToken, makeDefault, this.adding.idFor(request))
    } catch (error) {
      const isConflict = error instanceof ApiException && error.answer.statusCode === 409
      if (!isConflict || !(await this.wasAdded(request))) {
        if (error instanceof ApiException) this.remember(request, error.answer)
        throw error
      }
    }
    this.forget()
    if (this.adding.isCurrent) void this.#team.loadTeam()
  }

  get request(): CreateUserRequest {
    const { firstName, lastName, role, ownShops } = this.form
    const username = normalizeIndianMobile(this.phone) ?? ''
    return {
      username,
      firstName,
      lastName,
      phone: `+91${username}`,
      role,
      isActive: true,
      ...ownShops,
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

  private async send(
    request: CreateUserRequest,
  ): Promise<'added' | 'hasAccount' | { failure: ApiResponse | undefined }> {
    // Without the team, nobody can tell afterwards whether somebody was added just now.
    if (!this.#team.list.fresh) await this.#team.loadTeam()
    if (!this.#team.list.fresh) return { failure: ApiResponse.notSent() }
    // A browser may send the request again by itself when the line breaks, and shows only the second answer.
    const isNew = this.isNew(request)
    const { unanswered } = this
    // The app may end before the answer comes.
    if (isNew) this.expectAnswer(request.username)
    try {
      if (await this.#team.createUser(request, this.adding.idFor(request))) return 'added'
      const failure = this.#team.lastCreateException?.answer
      if (!mayBeAdded(failure)) this.expectAnswer(unanswered)
      return { failure }
    } catch (error) {
      if (!(error instanceof PhoneConflictException)) throw error
      if (!isNew) return 'hasAccount'
      const wasAdded = await this.wasAdded(request)
      if (wasAdded === undefined) return { failure: ApiResponse.notSent() }
      return wasAdded ? this.complete(request) : 'hasAccount'
    }
  }

  /** Since the try that has added him, his name, his role or his shops may have been chosen anew. */
  private async complete(request: CreateUserRequest): Promise<'added' | { failure: ApiResponse | undefined }> {
    const { firstName, lastName, role, shopId, shopIds } = request
    const changes = { firstName, lastName, role, ...(shopId && { shopId }), ...(shopIds && { shopIds }) }
    const isDone = await this.#team.updateUser(this.findInTeam(request)!.id, changes, this.adding.idFor(changes))
    return isDone ? 'added' : { failure: this.#team.lastException?.answer }
  }

  private remember(request: CreateUserRequest, failure: ApiResponse) {
    if (mayBeAdded(failure) && this.isNew(request)) this.expectAnswer(request.username)
  }

  private expectAnswer(username: string | undefined) {
    this.unanswered = username
  }

  /** Nobody of the team has had this number. Whoever has it now was added from here. */
  private isNew({ username }: CreateUserRequest): boolean {
    return this.unanswered === username || !this.#team.users.some((user) => numberOf(user) === username)
  }

  /** Whether a try without an answer has done its work; undefined while nobody can say. */
  private async wasAdded(request: CreateUserRequest): Promise<boolean | undefined> {
    if (this.unanswered !== request.username) return false
    await this.#team.loadTeam()
    if (this.#team.list.hasFailed) return undefined
    return this.findInTeam(request) !== undefined
  }

  private findInTeam({ username }: CreateUserRequest): UserItem | undefined {
    return this.#team.users.find((user) => numberOf(user) === username)
  }
}

const mayBeAdded = ({ statusCode = 500 }: Partial<ApiResponse> = {}): boolean => statusCode >= 500

const numberOf = ({ phone, username }: UserItem) => normalizeIndianMobile(phone ?? username)
