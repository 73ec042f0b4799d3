/*
 * Holds what is typed and chosen for a new chat and turns it into requests. `known` loads the
 * people, with either the members of the group that is added to or the templates and shops; the
 * getters derive from it who is offered for the current mode and search. Groups are made through
 * GroupMaking, which needs the name that the server will list, while a chat of two and the adding
 * of people run through `action`. Each of these answers an id, or undefined when there is none.
 */
import { observable, observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { readRole } from '#core/access/roles.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { isFound } from '#core/text/isFound.ts'
import { ChatApi, type ChatApiResult } from '#data/chat/chat/ChatApi.ts'
import { directory, groupInfo, openDm } from '#data/chat/chat/groupCalls.ts'
import { addMembers, listShops, listTemplates, templatePreview } from '#data/chat/chat/groupEdits.ts'
import {
  type ChatPerson,
  type ChatShopLite,
  type ChatTemplate,
  type ChatTemplatePreview,
  chatRoleName,
} from '#data/chat/chat/people.ts'
import { responseOf } from '#data/chat/chat/responseOf.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { GroupMaking } from './GroupMaking.ts'

export type NewChatMode = 'person' | 'template' | 'byHand'

interface Known {
  readonly people: readonly ChatPerson[]
  /** Of the group to which people are added. */
  readonly members: ReadonlySet<string>
  /** undefined: none can be had, and their pane isn't shown. */
  readonly templates: readonly ChatTemplate[] | undefined
  readonly shops: readonly ChatShopLite[]
}

/** Why a group wasn't made or changed. */
export function groupFailure(bhasha: Bhasha, failure?: ApiResponse): string {
  // No failure at all counts as status 0. A 403 returns early with its own words; for any other
  // status the text chosen here is handed to `failureText` together with the failure.
  const { statusCode = 0 } = failure ?? {}
  if (statusCode === 403) return 'Group banana sirf manager/admin kar sakte hain.'
  const failed = statusCode === 409 ? 'Is naam ka group pehle se hai.' : `Nahi ban paya (status ${statusCode})`
  return failureText(bhasha, failure, failed)
}

/** Whom to write to, and which group to make. */
export class NewChatState extends InApp {
  readonly addToGroupId: string | undefined
  mode: NewChatMode = 'person'
  query = ''
  name = ''
  readonly selected = observable.set<string>()
  template: ChatTemplate | undefined = undefined
  shopId: string | undefined = undefined
  /** Of the template and shop that are chosen now: another choice is another one. */
  preview: Load<ChatTemplatePreview> | undefined = undefined
  readonly known: Load<Known>
  readonly making: GroupMaking
  /** A chat of two, or people for a group: both can be asked for twice. */
  readonly action: Action
  readonly #api = this.app.get(ChatApi)

  constructor(app: App, addToGroupId?: string) {
    super(app)
    this.addToGroupId = addToGroupId
    this.known = new Load(app, () => this.read())
    this.making = new GroupMaking(app)
    this.action = new Action(app)
    // The components pass `show`, `search`, `setName` and `toggleAll` on as bare functions, so
    // these must be bound once the constructor is done. `template` and `preview` are observed by
    // reference: replacing them is noticed, while the template's own fields stay plain. `selected`
    // needs nothing here, being an observable set already.
    makeState(this, {
      addToGroupId: false,
      selected: false,
      known: false,
      making: false,
      action: false,
      template: observableRef,
      preview: observableRef,
    })
  }

  /** Salesmen work in their own shop's group: they can be written to, and belong to no other. */
  private get people(): readonly ChatPerson[] {
    const { people = [] } = this.known.value ?? {}
    // Adding to a group leaves the mode at 'person', so it has to be asked for separately.
    const isForGroup = this.addToGroupId !== undefined || this.mode === 'byHand'
    return isForGroup ? people.filter(({ role }) => readRole(role) !== 'salesman') : people
  }

  private get matching(): readonly ChatPerson[] {
    // The search is tried on the name, the shops and the role as it is shown; one hit is enough.
    return this.people.filter((person) =>
      [person.name, person.shops, chatRoleName(person.role)].some((text) => isFound(this.query, text)),
    )
  }

  get candidates(): readonly ChatPerson[] {
    return this.matching.filter(({ id }) => !this.isMember(id))
  }

  get alreadyIn(): readonly ChatPerson[] {
    return this.matching.filter(({ id }) => this.isMember(id))
  }

  /**
   * Also true when there are no candidates, as `every` holds for an empty list; the picker hides
   * its button then.
   */
  get areAllChosen(): boolean {
    return this.candidates.every(({ id }) => this.selected.has(id))
  }

  show(mode: NewChatMode) {
    this.mode = mode
  }

  search(text: string) {
    this.query = text
  }

  setName(name: string) {
    this.name = name
  }

  toggle(id: string) {
    // `delete` tells whether the id was there, so one call both tests and removes; only an id that
    // was missing is added.
    if (!this.selected.delete(id)) this.selected.add(id)
  }

  /** Only those in view. */
  toggleAll() {
    // Read once before the loop, because the loop changes it. With a and b both chosen, deleting a
    // would turn it false, and b would be added again instead of removed. With only a chosen it is
    // false, and both end up chosen.
    const isDone = this.areAllChosen
    for (const { id } of this.candidates) isDone ? this.selected.delete(id) : this.selected.add(id)
  }

  chooseTemplate(template: ChatTemplate) {
    this.template = template
    // A shop left from an earlier template would otherwise go along with the preview and the
    // making. Between two templates that need a shop the choice is kept, and the preview follows
    // at once.
    if (!template.needsShop) this.shopId = undefined
    this.showPreview()
  }

  chooseShop(shopId: string) {
    this.shopId = shopId
    this.showPreview()
  }

  private showPreview() {
    const { template, shopId } = this
    // Cleared before the check, so that a template still lacking its shop doesn't keep the former
    // preview, under whose name a group could be made.
    this.preview = undefined
    if (!template || (template.needsShop && !shopId)) return
    // A late answer for an earlier choice lands in the Load that was replaced, not in the one on
    // show.
    this.preview = new Load(this.app, async () => responseOf(await templatePreview(this.#api, template.key, shopId)))
    void this.preview.load()
  }

  /** Answers the group's id; the button says why there is none. */
  async makeFromTemplate(): Promise<string | undefined> {
    const { template, shopId, preview } = this
    // The request carries only the template's key and the shop, so the name to look for afterwards
    // has to come from the preview.
    const name = preview?.fresh?.name
    if (!template || name === undefined) return undefined
    return this.making.make({ templateKey: template.key, ...(shopId && { shopId }) }, name)
  }

  async makeByHand(): Promise<string | undefined> {
    // The same trimmed name is sent and looked for; if the two differed, a group whose answer was
    // lost wouldn't be found. The selection is copied, so later taps don't change what goes out.
    const name = this.name.trim()
    return this.making.make({ name, memberIds: [...this.selected] }, name)
  }

  writeTo({ id }: ChatPerson): Promise<string | undefined> {
    return this.action.run(async () => {
      const result = await openDm(this.#api, id)
      // An empty id is refused just like a missing one.
      return result.value || this.refusal(result)
    })
  }

  addPeople(): Promise<string | undefined> {
    const { addToGroupId: groupId } = this
    return this.action.run(async () => {
      if (!groupId || this.selected.size === 0) return new Refusal('')
      const result = await addMembers(this.#api, groupId, [...this.selected])
      // The answer serves only to tell whether it worked; what is given out is the id of the group
      // itself, with which the sheet then closes.
      return result.value ? groupId : this.refusal(result)
    })
  }

  private refusal = (result: ChatApiResult<unknown>) =>
    new Refusal(groupFailure(this.app.get(Bhasha), responseOf(result)))

  private isMember(id: string): boolean {
    return this.known.value?.members.has(id) ?? false
  }

  private async read(): Promise<Known | ApiResponse<Known>> {
    const { addToGroupId } = this
    const api = this.#api
    // The requests run side by side. Adding to a group asks for its members and skips templates
    // and shops; a new chat does the reverse.
    const [all, info, templates, shops] = await Promise.all([
      directory(api),
      addToGroupId ? groupInfo(api, addToGroupId) : undefined,
      addToGroupId ? undefined : listTemplates(api),
      addToGroupId ? undefined : listShops(api),
    ])
    // Only the directory is indispensable: without it the whole load answers as a failure. Without
    // the others the members become an empty set, the templates undefined and the shops an empty
    // list.
    if (!all.value) return responseOf<Known>({ ...all, value: undefined })
    return {
      people: all.value,
      members: new Set(info?.value?.members.map(({ userId }) => userId)),
      templates: templates?.value,
      shops: shops?.value ?? [],
    }
  }
}
