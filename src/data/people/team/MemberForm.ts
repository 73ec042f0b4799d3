import { observable } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

interface Start {
  readonly name: string
  readonly role: string
  readonly shopId?: string | undefined
  readonly shopIds: readonly string[]
}

/** Who somebody is in the team: for a new member, and for one that is changed. */
export class MemberForm extends InApp {
  name: string
  role: string
  /** The one shop of a salesman. */
  shopId: string | undefined
  /** The shops of an executive. Everybody else works in all. */
  readonly shopIds: Set<string>
  readonly #start: Start
  readonly #provider = this.app.get(ShopSelectionProvider)
  readonly #bhasha = this.app.get(Bhasha)

  constructor(app: App, start: Start) {
    super(app)
    const { name, role, shopId, shopIds } = start
    this.#start = start
    this.name = name
    this.role = role
    this.shopId = shopId
    this.shopIds = observable.set(shopIds)
    makeState(this, { shopIds: false })
  }

  get shops(): readonly Shop[] {
    return this.#provider.shops
  }

  get words(): readonly string[] {
    return partsOfName(this.name)
  }

  get firstName(): string {
    return this.words[0] ?? ''
  }

  get lastName(): string {
    return this.words.slice(1).join(' ')
  }

  /** One that is no longer listed can't be taken away by hand, and the server would refuse the others for it. */
  get chosenShopIds(): string[] {
    const isThere = (id: string) => !this.#provider.hasLoaded || this.shops.some((shop) => shop.id === id)
    return [...this.shopIds].filter((id) => id.trim() && isThere(id)).sort()
  }

  /** What a request says of his shops: a salesman has one, an executive some, and everybody else works in all. */
  get ownShops(): { readonly shopId?: string; readonly shopIds?: readonly string[] } {
    if (this.role === 'executive') return { shopIds: this.chosenShopIds }
    return this.role === 'salesman' && this.shopId ? { shopId: this.shopId } : {}
  }

  /** Is to work elsewhere than before, or as somebody else. Who has no shop may still get another name or salary. */
  get isMoved(): boolean {
    const { role, shopId, shopIds } = this.#start
    const others = new Set(shopIds).symmetricDifference(this.shopIds)
    return role !== this.role || shopId !== this.shopId || others.size > 0
  }

  /** What a salesman or an executive lacks. */
  get shopProblem(): string | undefined {
    const t = this.#bhasha.of(teamTexts)
    if (this.role === 'salesman' && !this.shopId?.trim()) return t.oneShopForSalesman
    if (this.role === 'executive' && !this.chosenShopIds.length) return t.oneShopForExecutive
    return undefined
  }

  get nameProblem(): string | undefined {
    return this.words.length ? undefined : this.#bhasha.of(shopTexts).enterName
  }

  setName(name: string) {
    this.name = name
  }

  setRole(role: string) {
    this.role = role
  }

  setShop(id: string | undefined) {
    this.shopId = id
  }

  setShops(ids: readonly string[]) {
    this.shopIds.clear()
    for (const id of ids) this.shopIds.add(id)
  }

  toggleShop(id: string) {
    if (!this.shopIds.delete(id)) this.shopIds.add(id)
  }
}

export const partsOfName = (name: string): string[] => name.split(/\s+/).filter(Boolean)
