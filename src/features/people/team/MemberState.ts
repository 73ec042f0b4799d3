import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { readRole } from '#core/access/roles.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { isRefusal } from '#core/server/isRefusal.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { MemberForm, partsOfName } from '#data/people/team/MemberForm.ts'
import { type MemberStep, memberErrorText } from '#data/people/team/memberErrorText.ts'
import { uponShopsNow } from '#data/people/team/memberSaves.ts'
import { isSelf, mayChangeMember, mayRemoveMember, rolesFor, type Viewer } from '#data/people/team/teamRules.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import { fullNameOf, type UserItem } from '#data/people/team/UserItem.ts'
import { UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import type { UpdateUserRequest } from '#data/people/team/userRequests.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'

/** A member of the team under somebody else's eyes. What succeeds answers the words that tell it. */
export class MemberState extends InApp {
  readonly member: UserItem
  readonly viewer: Viewer
  readonly form: MemberForm
  readonly change: Action
  readonly work: Work
  /** What went out without an answer. It may be so by now, and is sent again when the user takes it back. */
  private tried: UpdateUserRequest = {}
  readonly #team = this.app.get(UserManagementProvider)
  readonly #bhasha = this.app.get(Bhasha)

  constructor(app: App, member: UserItem) {
    super(app)
    this.member = member
    this.viewer = app.get(AuthProvider).user ?? {}
    this.form = new MemberForm(app, { ...member, name: fullNameOf(member) })
    this.change = new Action(app)
    void app.get(ShopSelectionProvider).ensureLoaded()
    this.work = new Work(() => ({ ...this.changes }))
    makeState<this, 'tried'>(this, { member: false, viewer: false, form: false, change: false, tried: observableRef })
  }

  get name(): string {
    return fullNameOf(this.member) || roleLabel(this.#bhasha, this.member.role)
  }

  /** What a role means that only a newer version knows, nobody can say here. */
  get mayChange(): boolean {
    return readRole(this.member.role) !== undefined && mayChangeMember(this.member, this.viewer)
  }

  get mayRemove(): boolean {
    return mayRemoveMember(this.member, this.viewer)
  }

  get roles(): readonly string[] {
    return rolesFor(this.member, this.viewer.role)
  }

  /** Why there is nothing to change here. */
  get note(): string {
    const t = this.#bhasha.of(teamTexts)
    return isSelf(this.member, this.viewer) ? t.thisIsYou : t.onlyOwnerCanChange
  }

  /** Only what differs from the member as he is; undefined when nothing does. */
  get changes(): UpdateUserRequest | undefined {
    const { member, form, tried } = this
    const { words, firstName, lastName, role, shopId, chosenShopIds } = form
    const isRenamed = 'firstName' in tried || words.join(' ') !== partsOfName(fullNameOf(member)).join(' ')
    const isOtherRole = 'role' in tried || role !== member.role
    const isMoved = isOtherRole || 'shopId' in tried || 'shopIds' in tried
    const isOtherShop = role === 'salesman' && (isMoved || shopId !== member.shopId)
    const areOtherShops = role === 'executive' && (isMoved || form.isMoved)
    if (!isRenamed && !isOtherRole && !isOtherShop && !areOtherShops) return undefined
    return {
      ...(isRenamed && { firstName, lastName }),
      ...(isOtherRole && { role }),
      ...(isOtherShop && { shopId }),
      ...(areOtherShops && { shopIds: chosenShopIds }),
    }
  }

  async save(): Promise<string | undefined> {
    const { form, changes } = this
    const problem = form.nameProblem ?? (form.isMoved ? form.shopProblem : undefined)
    if (problem) return this.change.run(async () => new Refusal(problem))
    if (!changes) return undefined
    const said = this.#bhasha.of(teamTexts).updated(form.words.join(' '))
    return this.run('Saved', said, () => this.#change(changes))
  }

  switch(): Promise<string | undefined> {
    const t = this.#bhasha.of(teamTexts)
    const isActive = !this.member.isActive
    const said = isActive ? t.activeAgain(this.name) : t.deactivated(this.name)
    return this.run(isActive ? 'Activated' : 'Deactivated', said, () => this.#change({ isActive }))
  }

  remove(): Promise<string | undefined> {
    const said = this.#bhasha.of(teamTexts).removedFromTeam(this.name)
    return this.run('Removed', said, () => this.#team.deleteUser(this.member.id))
  }

  async #change(typed: UpdateUserRequest): Promise<boolean> {
    // After a try without an answer, what he has now may be the user's own earlier choice.
    const changes = this.tried.shopIds ? typed : await uponShopsNow(this.app, this.member, typed)
    // While the team was read, somebody else may have signed in.
    if (!this.change.isCurrent) return false
    const isDone = await this.#team.updateUser(this.member.id, changes, this.change.idFor(changes))
    const { mayHaveArrived = true, statusCode = 0 } = this.#team.lastException?.answer ?? {}
    if (!isDone && mayHaveArrived && !isRefusal(statusCode)) this.remember(changes)
    return isDone
  }

  private remember(changes: UpdateUserRequest) {
    this.tried = { ...this.tried, ...changes }
  }

  private run(step: MemberStep, said: string, work: () => Promise<boolean>): Promise<string | undefined> {
    return this.change.run(async () => {
      const isDone = await work()
      // Also after a failure: without an answer, nobody knows what the server has done.
      void this.#team.loadTeam()
      if (isDone) return said
      return new Refusal(memberErrorText(this.#bhasha, this.#team.lastException?.answer, step))
    })
  }
}
