/*
 * Holds the workspace half of a group form: whether it is on, its scope, label, template and
 * chosen shops, and the list of shops to choose from. Sections write through the setters, and the
 * form's owner reads the result as a choice to send or as typed fields to keep. Server data is
 * merged in so that the user's own edits survive. The shop list is loaded when the workspace is
 * turned on.
 */
import { observable } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import type { JsonFields, JsonObject } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { isFound } from '#core/text/isFound.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import type { ChatGroupWorkspace } from '#data/chat/chat/ChatGroup.ts'
import { listShops, type WorkspaceChoice } from '#data/chat/chat/groupEdits.ts'
import type { ChatShopLite } from '#data/chat/chat/people.ts'

/** Does to the chosen ones what has happened to the list that they were chosen from. */
export function followSet(chosen: Set<string>, before: readonly string[] = [], now: readonly string[]) {
  // With a and b before, b and d now, and a and x chosen, the result is x and d. The user's x
  // stays, and b, which he had unticked, does not come back.
  for (const id of now) if (!before.includes(id)) chosen.add(id)
  for (const id of before) if (!now.includes(id)) chosen.delete(id)
}

/** The shops that a group works with, and what they do there. */
export class WorkspaceForm {
  isOn = false
  scope = 'cluster'
  label = ''
  template = 'bank_deposits'
  shopQuery = ''
  readonly selectedShops = observable.set<string>()
  readonly allShops: Load<readonly ChatShopLite[]>

  constructor(app: App) {
    const api = app.get(ChatApi)
    this.allShops = new Load(app, async () => (await listShops(api)).value)
    makeState(this, { allShops: false, selectedShops: false })
  }

  get shops(): readonly ChatShopLite[] {
    return this.allShops.value ?? []
  }

  /** Those that the search finds. */
  get shownShops(): readonly ChatShopLite[] {
    return this.shops.filter(({ name }) => isFound(this.shopQuery, name))
  }

  /** Chosen once, and not to be had any more. */
  get goneShops(): readonly string[] {
    // Before the list is loaded, each chosen shop counts as gone, which also keeps the form
    // invalid until then.
    return [...this.selectedShops].filter((id) => !this.shops.some((shop) => shop.id === id))
  }

  get isValid(): boolean {
    // A workspace that is off is valid whatever its fields hold. Otherwise it needs a label that
    // is more than spaces, at least one shop, and a settled list that has them all.
    const areShopsKnown = !this.allShops.isLoading && !this.allShops.hasFailed
    const isFilled = this.label.trim() !== '' && this.selectedShops.size > 0
    return !this.isOn || (areShopsKnown && isFilled && this.goneShops.length === 0)
  }

  /** undefined for a private group. */
  get choice(): WorkspaceChoice | undefined {
    const { isOn, scope, label, template, selectedShops } = this
    return isOn ? { scope, label: label.trim(), template, shopIds: [...selectedShops] } : undefined
  }

  differsFrom({ scope, label, template, shopIds }: ChatGroupWorkspace): boolean {
    const isSameWork = scope === this.scope && label === this.label.trim() && template === this.template
    // Compared as sets, so neither order nor repeats count: shops 1, 2 equal 2, 1.
    const areSameShops = new Set(shopIds).symmetricDifference(this.selectedShops).size === 0
    return !isSameWork || !areSameShops
  }

  /** As its user has left it. */
  get typed(): JsonObject {
    // The label stays untrimmed here, unlike in the choice, and the search is left out.
    const { isOn, scope, label, template, selectedShops } = this
    return { isOn, scope, label, template, shops: [...selectedShops] }
  }

  /**
   * Reads the same keys that typed writes; a change to one needs the other.
   */
  bringBack(typed: JsonFields) {
    this.scope = typed.required('text', 'scope')
    this.label = typed.required('text', 'label')
    this.template = typed.required('text', 'template')
    this.selectedShops.replace(typed.texts('shops'))
    this.turn(typed.isTrue('isOn'))
  }

  /** Given what was taken `before`, whatever the user has changed since stays. */
  take(now: ChatGroupWorkspace, before?: ChatGroupWorkspace) {
    // Taken was "city", now it is "zone": an untouched "city" becomes "zone", but a "cluster"
    // picked meanwhile stays.
    if (!before || this.scope === before.scope) this.scope = now.scope
    if (!before || this.label.trim() === before.label) this.label = now.label
    if (!before || this.template === before.template) this.template = now.template
    followSet(this.selectedShops, before?.shopIds, now.shopIds)
    this.turn(true)
  }

  turn(isOn: boolean) {
    this.isOn = isOn
    // Loads only when there is nothing to show and no load is running, so switching back and forth
    // costs no further requests once shops are there.
    if (isOn && !this.shops.length && !this.allShops.isLoading) void this.allShops.load()
  }

  setScope(scope: string) {
    this.scope = scope
  }

  setLabel(label: string) {
    this.label = label
  }

  setTemplate(template: string) {
    this.template = template
  }

  searchShops(text: string) {
    this.shopQuery = text.trim()
  }

  toggleShop(id: string) {
    // Deleting answers whether the shop was there, so one call both tests and unticks.
    if (!this.selectedShops.delete(id)) this.selectedShops.add(id)
  }

  selectShown() {
    // Only adds: shops ticked earlier and hidden by the search remain chosen.
    for (const { id } of this.shownShops) this.selectedShops.add(id)
  }
}
