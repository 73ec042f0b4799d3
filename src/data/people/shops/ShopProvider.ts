import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { Booking } from '#core/pending/Booking.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { uponNow } from '#core/pending/uponNow.ts'
import { tenIndianDigits } from '#core/phone/indianMobile.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { type ChangedShop, type NewShop, ShopService, shopBody } from '#data/people/shops/ShopService.ts'

/** Makes, changes and deletes the firm's shops. Their list is that of `ShopSelectionProvider`, for all screens. */
export class ShopProvider extends InApp {
  isLoading = false
  #made: Shop | undefined
  readonly #service = this.app.get(ShopService)
  readonly #shops = this.app.get(ShopSelectionProvider)

  constructor(app: App) {
    super(app)
    makeState(this)
  }

  readonly booking: Booking<NewShop> = {
    before: async () => (await this.list())?.map(({ id }) => id),
    look: async (shop, { before = [] }) => {
      const shops = await this.list()
      const made = shops?.find((one) => !before.includes(one.id) && isMadeOf(shop, one))
      // Asked for once more, the list may not come, and its form would stay open without a button.
      if (made) this.#made = made
      return shops && made !== undefined
    },
    send: async (shop, id) => {
      const answer = await this.#service.createShop(shop, id)
      this.#made = answer.data
      return answer
    },
  }

  /** Answers the new one, which is selected; undefined also where the server names none. `save`: of its entry. */
  async createShop(shop: NewShop, save: () => Promise<string | undefined>): Promise<Shop | undefined> {
    if (!(await this.told(save()))) return undefined
    if (!this.#made) await this.#shops.loadShops()
    const made = this.#made ?? this.#shops.shops.findLast((one) => isMadeOf(shop, one))
    this.#made = undefined
    if (made) this.#shops.addAndSelectShop(made)
    return made
  }

  /** `seen`: the shop as the form began with it. */
  async updateShop(typed: ChangedShop, seen: Shop, saving = new SureSave(this.app)): Promise<boolean> {
    let changed: Shop | undefined
    let shop = typed
    const work = saving.save(
      async (id) => {
        const shops = await this.list()
        if (!shops) return ApiResponse.notSent()
        const now = shops.find(({ id }) => id === typed.id)
        if (now) shop = uponNow<ChangedShop>(typed, seen, now)
        const answer = await this.#service.updateShop(shop, id)
        changed = answer.data
        return answer
      },
      async () => {
        const shops = await this.list()
        changed = shops?.find(({ id }) => id === shop.id)
        return shops && { isDone: changed !== undefined && isWritten(shop, changed) }
      },
    )
    const isDone = await this.told(work)
    if (isDone && changed) this.#shops.replaceShop(changed)
    else if (isDone || saving.state === 'unknown') void this.#shops.loadShops()
    return isDone
  }

  async deleteShop(id: string, saving = new SureSave(this.app)): Promise<boolean> {
    const work = saving.save(
      async () => {
        const answer = await this.#service.deleteShop(id)
        // An earlier try whose answer got lost, or a colleague, has deleted it.
        return answer.statusCode === 404 ? ApiResponse.done() : answer
      },
      async () => {
        const shops = await this.list()
        return shops && { isDone: !shops.some((shop) => shop.id === id) }
      },
    )
    const isDone = await this.told(work)
    if (isDone) this.#shops.removeShop(id)
    return isDone
  }

  private async list(): Promise<readonly Shop[] | undefined> {
    const { success, data } = await this.#service.getShops()
    return success ? data : undefined
  }

  private async told(work: Promise<string | undefined>): Promise<boolean> {
    this.isLoading = true
    const end = await work
    runInAction(() => {
      this.isLoading = false
    })
    // Each shop has groups, which carry its name.
    if (end === 'saved') void this.app.get(ChatGroupsController).refresh({ force: true })
    return end === 'saved'
  }
}

/** Servers tidy what was typed, and some lists name no address. */
function isMadeOf(typed: NewShop, there: Shop): boolean {
  const plain = (text: string) => text.replace(/\s/g, '').toLowerCase()
  const digits = (phone: string) => tenIndianDigits(phone) ?? plain(phone)
  const isSame = (field: 'address' | 'licenseNumber') => !there[field] || plain(typed[field]) === plain(there[field])
  const hasPhone = !typed.phone || !there.phone || digits(typed.phone) === digits(there.phone)
  return plain(typed.name) === plain(there.name) && isSame('address') && isSame('licenseNumber') && hasPhone
}

/** What a shop has besides, such as the time when it was made, isn't sent. */
function isWritten(sent: ChangedShop, now: Shop): boolean {
  const there: Record<string, unknown> = shopBody(now)
  return Object.entries(shopBody(sent)).every(([key, value]) => value === undefined || value === there[key])
}
