import { observable, reaction, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { readRole } from '#core/access/roles.ts'
import { RunOnceMore } from '#core/async/RunOnceMore.ts'
import { InApp } from '#core/InApp.ts'
import { isJsonObject, JsonFields } from '#core/json/JsonFields.ts'
import { sameJson } from '#core/json/sameJson.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { OwnMemory } from '#core/preferences/OwnMemory.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ChatApi } from './ChatApi.ts'
import type { ChatGroup } from './ChatGroup.ts'
import { ChatGroupsController } from './ChatGroupsController.ts'
import { type ChatMessage, chatMessageJson, readChatMessage } from './ChatMessage.ts'
import { groupTitle, salesmanMaySee } from './groupsOfShops.ts'

const KEEP_AFTER_MS = 1000
const KEPT = 'chat_news'

/** What the screens around the chat know together: the user's groups, what they are called, and their last news. */
export class ChatFirstStore extends InApp {
  readonly groups = this.app.get(ChatGroupsController)
  /** The newest message that this phone has seen of a group, by the group's id. */
  readonly newest = observable.map<string, ChatMessage>(undefined, { deep: false })
  /** Of shops that aren't among the user's own. */
  readonly #foundNames = observable.map<string, string>()
  readonly #asked = new Set<string>()
  readonly #api = this.app.get(ChatApi)
  readonly #auth = this.app.get(AuthProvider)
  readonly #shops = this.app.get(ShopSelectionProvider)
  readonly #session = this.app.session
  /** What the list of groups doesn't tell, for a start without a network. */
  readonly #memory = this.app.get(OwnMemory)
  readonly #keeping: RunOnceMore

  constructor(app: App) {
    super(app)
    this.#keeping = new RunOnceMore(async () => this.#keep(), KEEP_AFTER_MS, app.platform.clock)
    runInAction(() => this.#restore())
    makeState(this, { groups: false, newest: false, titleOf: false, shopName: false })
    app.session.onChange(this.forgetUser)
    // Before the shops are there, every name would seem to be missing.
    reaction(() => this.#shops.hasLoaded && this.groups.groups, this.#findNames, { fireImmediately: true })
    reaction(
      () => [[...this.newest.values()], this.#foundNames.size],
      () => void this.#keeping.ask(),
    )
  }

  /** The groups that the user's role lets him see. */
  get visible(): readonly ChatGroup[] {
    const { groups } = this.groups
    return readRole(this.#auth.user?.role) === 'salesman' ? groups.filter(salesmanMaySee) : groups
  }

  refresh(options?: { force?: boolean }): Promise<void> {
    return this.groups.refresh(options)
  }

  shopName = (shopId: string | undefined): string | undefined =>
    shopId ? this.#shops.dukaanein.get(shopId)?.trim() || this.#foundNames.get(shopId) : undefined

  /** "" for a group whose name means nothing without its shop's. */
  titleOf = (group: ChatGroup): string => groupTitle(group, this.shopName(group.shopId))

  /** Every screen that shows messages tells of the newest one, so that the lists know it before the server is asked. */
  noteNewest(groupId: string, message: ChatMessage) {
    const known = this.newest.get(groupId)
    // Each opened chat tells what the lists know: drawn anew for nothing, they would hold up its own messages.
    if (known && (isOlder(message, known) || sameJson(message, known))) return
    this.newest.set(groupId, message)
  }

  readonly #findNames = async (groups: readonly ChatGroup[] | false) => {
    const isSameSession = this.#session.sameAsNow()
    for (const { id, kind, shopId } of groups || []) {
      if (kind !== 'shop' || !shopId || this.#asked.has(shopId) || this.shopName(shopId)) continue
      this.#asked.add(shopId)
      const calls = await import('./groupCalls.ts').catch(() => undefined)
      const answer = await calls?.groupInfo(this.#api, id)
      if (!isSameSession()) return
      const name = answer?.value?.shopName.trim()
      if (name) this.nameShop(shopId, name)
      // A server that doesn't tell it won't tell it the next time either.
      else if (!answer?.status) this.#asked.delete(shopId)
    }
  }

  #keep() {
    const { groups } = this.groups
    const news = groups.flatMap(({ id }) => this.newest.get(id) ?? [])
    this.#memory.write(KEPT, { news: news.map(chatMessageJson), names: Object.fromEntries(this.#foundNames) })
  }

  #restore() {
    try {
      const kept = this.#memory.read(KEPT)
      if (!isJsonObject(kept)) return
      for (const message of new JsonFields(kept).list('news', readChatMessage))
        this.newest.set(message.groupId, message)
      for (const [shopId, name] of Object.entries(kept.names ?? {})) this.#foundNames.set(shopId, String(name))
    } catch (error) {
      AppLogger.error('The last words of the chats could not be read', error)
    }
  }

  private nameShop(shopId: string, name: string) {
    this.#foundNames.set(shopId, name)
  }

  private forgetUser() {
    this.newest.clear()
    this.#foundNames.clear()
    this.#asked.clear()
  }
}

const isOlder = (message: ChatMessage, than: ChatMessage): boolean =>
  message.seq > 0 && than.seq > 0 ? message.seq < than.seq : message.createdAt < than.createdAt
