import { observableRef, reaction } from 'mobx'
import { makeState } from '#core/makeState.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import type { HomeActions } from './HomeActions.ts'
import type { HomeLinks } from './HomeLinks.ts'
import { ACCOUNTS, STOCK, TODAY, type Workspace } from './workspaces.ts'

const TABS: Readonly<Record<string, Workspace>> = { today: TODAY, stock: STOCK, accounts: ACCOUNTS }
const NAMES = ['group', 'record', 'tab'] as const

/** Follows each link of the home's address once for each value, as soon as enough is known. */
export class LinkFollower {
  private links: HomeLinks = {}
  /** Beside the list on a wide screen, when the link came. */
  #selected: unknown
  readonly #waiting = new Set<(typeof NAMES)[number]>()
  readonly #actions: HomeActions

  constructor(actions: HomeActions) {
    this.#actions = actions
    makeState<this, 'links'>(this, { links: observableRef })
  }

  /** While the home is on the screen; the answer ends it. */
  start(): () => void {
    const { home, inbox } = this.#actions
    const { groups } = inbox.store
    return reaction(() => [this.links, home.role, groups.loading, groups.hasFailed], this.follow, {
      fireImmediately: true,
    })
  }

  /** Only a changed link is followed again; or all, when somebody is led to the very same place once more. */
  change(links: HomeLinks) {
    const changed = NAMES.filter((name) => links[name] !== this.links[name])
    const isLedAgain = changed.length === 0 && links.visit !== this.links.visit
    if (changed.length > 0 || isLedAgain) this.#selected = this.#actions.home.selected
    for (const name of isLedAgain ? NAMES : changed) {
      if (links[name]) this.#waiting.add(name)
      else this.#waiting.delete(name)
    }
    this.links = links
  }

  private async follow() {
    // A place that has just come closes whatever lies over it, and would close this, too.
    await Promise.resolve()
    const { group, record, tab = '' } = this.links
    const { home, inbox } = this.#actions
    const { loading, hasFailed } = inbox.store.groups
    if (this.#waiting.has('tab') && home.role) {
      this.#waiting.delete('tab')
      const workspace = Object.hasOwn(TABS, tab) ? TABS[tab]! : undefined
      if (workspace && home.workspaces.includes(workspace)) home.show(workspace)
    }
    // A group that last time's list knows opens also without a network.
    if ((loading || hasFailed) && !(group && this.#actions.find(group))) return
    // On a slow line he may have opened something else meanwhile. A dialog comes by itself: the offer of an update.
    const isWanted = () =>
      this.links.group === group &&
      this.links.record === record &&
      pageStack.topPage === undefined &&
      home.selected === this.#selected
    const isGroup = group !== undefined && this.#waiting.delete('group')
    const isRecord = record !== undefined && !group && this.#waiting.delete('record')
    if (!isWanted()) return
    if (isGroup) void this.#actions.openKnown(group, isWanted)
    else if (isRecord) void this.#actions.openRecord(record, isWanted)
  }
}
