import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { runsTheShop } from '#core/access/permissions.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { compareText } from '#core/text/compareText.ts'
import { isFound } from '#core/text/isFound.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import type { ChatGroupInfo, ChatGroupMember } from '#data/chat/chat/ChatGroupInfo.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import { groupInfo } from '#data/chat/chat/groupCalls.ts'
import { setMuted } from '#data/chat/chat/groupEdits.ts'
import { fetchOperationalRoster, type GroupRosterData, readGroupRoster } from '#data/chat/chat/groupRoster.ts'
import { responseOf } from '#data/chat/chat/responseOf.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'

/** One group, as its page of details shows it. */
export class GroupDetailsState extends InApp {
  readonly group: ChatGroup
  readonly runsTheShop: boolean
  readonly details: Load<ChatGroupInfo>
  memberQuery = ''
  /** Whether the opener knows an older group. */
  changed = false
  /** Who may enter by hand; only for those who run the shop, and only for groups that work with shops. */
  readonly access: Load<GroupRosterData>
  private isRenamed = false
  /** The user may not see it, or not any more. */
  isForbidden = false
  private muteWish: boolean | undefined = undefined
  readonly #openedTitle: string
  readonly #api = this.app.get(ChatApi)
  readonly #groups = this.app.get(ChatGroupsController)
  readonly #isCurrent: () => boolean
  readonly #bhasha = this.app.get(Bhasha)

  constructor(app: App, group: ChatGroup, title: string) {
    super(app)
    this.group = group
    this.#openedTitle = title
    this.runsTheShop = runsTheShop(app.get(AuthProvider).user?.role)
    this.#isCurrent = app.session.sameAsNow()
    this.details = new Load(app, async () => {
      const result = await groupInfo(this.#api, group.id)
      runInAction(() => {
        this.isForbidden = result.status === 403
      })
      return result.value && result.value.id !== group.id ? undefined : responseOf(result)
    })
    this.access = new Load(app, async () => {
      const { value } = await fetchOperationalRoster(this.#api, group.id)
      return readGroupRoster(value, group.id)
    })
    makeState(this, { group: false, runsTheShop: false, details: false, access: false })
  }

  get info(): ChatGroupInfo | undefined {
    return this.details.value
  }

  get muted(): boolean {
    return this.muteWish ?? this.info?.muted ?? false
  }

  get muteBusy(): boolean {
    return this.muteWish !== undefined
  }

  get roster(): GroupRosterData | undefined {
    return this.access.value
  }

  get title(): string {
    const loaded = this.info?.name ?? ''
    return (this.isRenamed && loaded) || this.#openedTitle.trim() || loaded || this.group.name
  }

  /** What the group is used for, as the list of groups tells it. */
  get profile(): string {
    const { kind, workspace, operationalProfile } = this.group
    if (kind === 'dm') return ''
    return workspace ? workspace.template : operationalProfile
  }

  /** Oneself first, then by name. */
  get members(): readonly ChatGroupMember[] {
    const found = (this.info?.members ?? []).filter(({ name, role }) =>
      isFound(this.memberQuery, name, roleLabel(this.#bhasha, role)),
    )
    return found.toSorted(
      (a, b) => Number(b.isMe) - Number(a.isMe) || compareText(a.name.toLowerCase(), b.name.toLowerCase()),
    )
  }

  get isCurrent(): boolean {
    return this.#isCurrent()
  }

  search(text: string) {
    this.memberQuery = text
  }

  async load(): Promise<void> {
    await this.details.load()
    if (this.runsTheShop && !this.details.hasFailed) await this.access.load()
  }

  /** Shown at once, and taken back when the server doesn't know it. Answers false then. */
  async mute(muted: boolean): Promise<boolean> {
    if (this.muteBusy) return true
    this.muteWish = muted
    const { value } = await setMuted(this.#api, this.group.id, muted)
    const isDone = value !== undefined
    const { info, details } = this
    // What was asked for before may come back with the old state.
    const isOvertaken = isDone && details.isLoading
    runInAction(() => {
      this.muteWish = undefined
      if (isDone && info) details.take({ ...info, muted })
    })
    if (isDone) this.noteChange()
    if (isOvertaken && this.isCurrent) void this.load()
    return isDone || !this.isCurrent
  }

  /** After the name, the members or the shops. */
  async edited(): Promise<void> {
    this.isRenamed = true
    this.noteChange()
    await this.load()
  }

  async accessChecked(wasChanged: boolean): Promise<void> {
    const before = this.roster?.revision
    await this.load()
    if (wasChanged || (this.roster && this.roster.revision !== before)) this.noteChange()
  }

  /** All lists show the group: they are to know at once. */
  noteChange() {
    this.changed = true
    if (this.isCurrent) void this.#groups.refresh({ force: true })
  }
}
