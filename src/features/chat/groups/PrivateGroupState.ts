import { observable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { runsTheShop } from '#core/access/permissions.ts'
import { readRole } from '#core/access/roles.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { Load } from '#core/async/Load.ts'
import { keepUntilOver } from '#core/drafts/keepUntilOver.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonObject } from '#core/json/JsonObject.ts'
import { makeState } from '#core/makeState.ts'
import { isFound } from '#core/text/isFound.ts'
import { ChatApi, type ChatApiResult, mayStillSucceed } from '#data/chat/chat/ChatApi.ts'
import type { ChatGroupInfo } from '#data/chat/chat/ChatGroupInfo.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import { directory, groupInfo } from '#data/chat/chat/groupCalls.ts'
import {
  addMembers,
  createGroup,
  groupMadeSince,
  removeMember,
  renameGroup,
  updateWorkspace,
} from '#data/chat/chat/groupEdits.ts'
import type { ChatPerson } from '#data/chat/chat/people.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { isPrivateGroup } from './isPrivateGroup.ts'
import { groupTexts } from './texts/index.ts'
import { followSet, WorkspaceForm } from './WorkspaceForm.ts'

const idsOf = ({ members }: ChatGroupInfo) => members.map(({ userId }) => userId)

/** Hours may lie between a try without an answer and the next one. Taken for his, a colleague's group would lose its members. */
const isOfColleague = ({ members, createdBy }: ChatGroupInfo) => {
  const makers = members.filter(({ name }) => name === createdBy.trim())
  return makers.length > 0 && !makers.some(({ isMe }) => isMe)
}

/** A group that is made by hand, or one that is changed. */
export class PrivateGroupState extends InApp {
  readonly groupId: string | undefined
  readonly workspace: WorkspaceForm
  readonly mayManage: boolean
  name = ''
  memberQuery = ''
  readonly selectedMembers = observable.set<string>()
  droppedSalesmen = 0
  readonly members: Load<readonly ChatPerson[]>
  readonly saving: Action
  readonly work: Work
  /** The group as the server has it: what differs from it is sent. */
  private saved: ChatGroupInfo | undefined = undefined
  /** The groups that were there before the first try to make this one. */
  private groupsBefore: ReadonlySet<string> | undefined = undefined
  /** The name under which a try without an answer may have made it. */
  private unanswered: string | undefined = undefined
  /** The group that such a try has made. It is this one from now on, whatever it is called meanwhile. */
  private made: string | undefined = undefined
  /** It was made or given up: the next one begins empty. */
  private isOver = false
  readonly #api = this.app.get(ChatApi)
  readonly #groups = this.app.get(ChatGroupsController)
  readonly #bhasha = this.app.get(Bhasha)

  constructor(app: App, groupId?: string) {
    super(app)
    this.groupId = groupId
    this.workspace = new WorkspaceForm(app)
    this.mayManage = runsTheShop(app.get(AuthProvider).user?.role)
    this.members = new Load(app, () => this.read())
    this.saving = new Action(app)
    this.work = new Work(() => (groupId === undefined ? this.typed : this.changes))
    makeState<this, 'saved' | 'groupsBefore'>(this, {
      groupId: false,
      workspace: false,
      mayManage: false,
      selectedMembers: false,
      members: false,
      saving: false,
      saved: observableRef,
      groupsBefore: observableRef,
    })
  }

  /**
   * A new group begins with what was typed when the app ended, or when its user was led elsewhere. Of one that is changed
   * nothing is kept: it may be another one by then.
   */
  start(): (() => void) | undefined {
    void this.members.load()
    if (this.groupId !== undefined) return undefined
    const { workspace } = this
    return keepUntilOver(this.app, {
      form: 'group',
      isOver: () => this.isOver,
      work: this.work,
      bringBack: (typed) => {
        this.name = typed.required('text', 'name')
        this.selectedMembers.replace(typed.texts('members'))
        if (this.members.value) this.dropStrangers(this.members.value)
        typed.object('workspace', workspace.bringBack)
        this.unanswered = typed.text('unanswered')
        this.made = typed.text('made')
        this.groupsBefore = typed.value('groupsBefore') ? new Set(typed.texts('groupsBefore')) : undefined
      },
    })
  }

  private get typed(): JsonObject {
    return {
      name: this.name,
      members: [...this.selectedMembers],
      workspace: this.workspace.typed,
      unanswered: this.unanswered,
      made: this.made,
      groupsBefore: this.groupsBefore && [...this.groupsBefore],
    }
  }

  /** What would be sent of a group that is there. */
  private get changes() {
    const { saved, workspace, selectedMembers } = this
    const before = new Set(saved?.members.map(({ userId }) => userId))
    const name = this.name.trim()
    const isOther = saved?.workspace && workspace.differsFrom(saved.workspace)
    return {
      name: !saved || name === saved.name ? undefined : name,
      added: saved ? [...selectedMembers].filter((id) => !before.has(id)) : [],
      removed: [...before].filter((id) => !selectedMembers.has(id) && !this.isMe(id)),
      workspace: isOther ? workspace.choice : undefined,
    }
  }

  /** Once it is there, its type stays. */
  get mayChooseType(): boolean {
    return this.groupId === undefined && this.made === undefined
  }

  /** Nothing of it comes back. */
  forget() {
    this.isOver = true
  }

  /** Whom the group can take: everybody but salesmen, who work in their own shop's group. */
  get people(): readonly ChatPerson[] {
    return this.members.value ?? []
  }

  /** The viewer himself can't leave by being unticked. */
  isMe = (id: string): boolean => this.saved?.members.some((member) => member.isMe && member.userId === id) ?? false

  nameOf = (id: string): string => {
    const person = this.people.find((one) => one.id === id)
    return person?.name || this.saved?.members.find(({ userId }) => userId === id)?.name || id
  }

  get shownPeople(): readonly ChatPerson[] {
    return this.people.filter(({ name }) => isFound(this.memberQuery, name))
  }

  get maySave(): boolean {
    const isLoaded = this.members.value && !this.members.isLoading && !this.members.hasFailed
    const isFilled = this.name.trim() !== '' && this.workspace.isValid
    return this.mayManage && Boolean(isLoaded) && !this.saving.busy && isFilled
  }

  setName(name: string) {
    this.name = name
  }

  searchMembers(text: string) {
    this.memberQuery = text
  }

  toggleMember(id: string) {
    if (this.isMe(id)) return
    if (!this.selectedMembers.delete(id)) this.selectedMembers.add(id)
  }

  /** The group's id once all of it is saved. */
  async save(): Promise<string | undefined> {
    if (!this.maySave) return undefined
    return this.saving.run(async () => {
      const id = this.groupId === undefined ? await this.create() : await this.edit()
      if (id instanceof Refusal) return id
      if (id) {
        this.forget()
        return id
      }
      // What has succeeded is done: the next try sends only the rest.
      if (this.groupId !== undefined && this.saving.isCurrent) await this.members.load()
      return new Refusal(this.#bhasha.of(groupTexts).groupNotSaved)
    })
  }

  private async read(): Promise<readonly ChatPerson[] | undefined> {
    const { groupId } = this
    const api = this.#api
    const [all, info] = await Promise.all([directory(api), groupId === undefined ? undefined : groupInfo(api, groupId)])
    if (info?.value) this.take(info.value)
    if (!all.value || (groupId !== undefined && !isPrivateGroup(info?.value))) return undefined
    return this.withoutSalesmen(all.value)
  }

  /** Later, the user's own choices stay. The rest follows the server, or saving would undo a colleague's change. */
  private take(info: ChatGroupInfo) {
    const { saved } = this
    this.saved = info
    if (!saved || this.name.trim() === saved.name) this.name = info.name
    followSet(this.selectedMembers, saved && idsOf(saved), idsOf(info))
    if (info.workspace) this.workspace.take(info.workspace, saved?.workspace)
  }

  /** They have left the firm since they were chosen. */
  private dropStrangers(all: readonly ChatPerson[]) {
    for (const id of this.selectedMembers) if (!all.some((one) => one.id === id)) this.selectedMembers.delete(id)
  }

  private withoutSalesmen(all: readonly ChatPerson[]): readonly ChatPerson[] {
    const members = this.saved?.members.map(({ userId, role }) => ({ id: userId, role })) ?? []
    const salesmen = [...all, ...members].filter(({ role }) => readRole(role) === 'salesman')
    for (const { id } of salesmen) if (this.selectedMembers.delete(id)) this.droppedSalesmen += 1
    if (!this.saved) this.dropStrangers(all)
    return all.filter(({ role }) => readRole(role) !== 'salesman')
  }

  private async create(): Promise<string | Refusal | undefined> {
    if (this.made) return this.finish(this.made)
    const name = this.name.trim()
    this.groupsBefore ??= this.#groups.loading ? undefined : new Set(this.#groups.groups.map(({ id }) => id))
    if (this.unanswered !== undefined) {
      const made = await this.findMade(this.unanswered)
      // As long as nobody knows, a second try under another name could make a second group.
      if (made || this.#groups.hasFailed) return made && this.finish(made)
    }
    // The app may end before the answer comes.
    this.expectAnswer(name)
    const group = { name, memberIds: [...this.selectedMembers], workspace: this.workspace.choice }
    const { value, status } = await createGroup(this.#api, group, this.saving.idFor(group))
    if (value || !this.saving.isCurrent) return value
    if (!mayStillSucceed({ status })) this.expectAnswer(undefined)
    // The name is in use: perhaps by this very group, when the browser has asked twice by itself.
    const made = status === 409 ? await this.findMade(name) : undefined
    return made && this.finish(made)
  }

  private expectAnswer(name: string | undefined) {
    this.unanswered = name
  }

  private async findMade(name: string): Promise<string | undefined> {
    await this.#groups.refresh({ force: true })
    const id = this.groupsBefore && groupMadeSince(this.groupsBefore, this.#groups.groups, name)
    const info = id && (await groupInfo(this.#api, id)).value
    return info && isOfColleague(info) ? undefined : id
  }

  /** Since it was made, the user may have chosen another name or other members. */
  private async finish(id: string): Promise<string | Refusal | undefined> {
    const { value, status } = await groupInfo(this.#api, id)
    if (!this.saving.isCurrent) return undefined
    const isGone = status === 403 || status === 404
    const isOfOtherType = value !== undefined && Boolean(value.workspace) !== this.workspace.isOn
    runInAction(() => {
      this.saved = value
      this.made = isGone ? undefined : id
      if (isGone) this.unanswered = undefined
      if (isOfOtherType) this.workspace.turn(!this.workspace.isOn)
    })
    return isOfOtherType ? new Refusal(this.#bhasha.of(groupTexts).groupTypeStays) : this.edit()
  }

  private async edit(): Promise<string | undefined> {
    const { saved, changes } = this
    const api = this.#api
    if (!saved || !isPrivateGroup(saved)) return undefined
    const { name, added, removed, workspace } = changes
    const requestId = this.saving.idFor([name, workspace])
    const steps: (() => Promise<ChatApiResult<unknown>>)[] = []
    if (saved.workspace && workspace) {
      const { revision } = saved.workspace
      steps.push(() => updateWorkspace(api, saved.id, workspace, revision, requestId))
    }
    if (name !== undefined) steps.push(() => renameGroup(api, saved.id, name, requestId))
    if (added.length) steps.push(() => addMembers(api, saved.id, added))
    for (const id of removed) steps.push(() => removeMember(api, saved.id, id))
    for (const step of steps) {
      const { status } = await step()
      if (status !== 200 || !this.saving.isCurrent) return undefined
    }
    return saved.id
  }
}
