import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { keepUntilOver } from '#core/drafts/keepTyped.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { SentOnce } from '#core/pending/SentOnce.ts'
import { OwnMemory } from '#core/preferences/OwnMemory.ts'
import { isRefusal } from '#core/server/isRefusal.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { type NewShop, ShopService } from '#data/people/shops/ShopService.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

export const LICENSE_CHOICES = ['FL-2', 'FL-2A', 'FL-3', 'CL', 'aur'] as const
export const DAY_HOURS = [0, 4, 6, 8] as const
const EARLIER = 'shop_before_try'

/** Whoever comes back to the form after a lost answer, also by a restart, has the same wish. */
class EarlierTry extends InApp {
  readonly #memory = this.app.get(OwnMemory)

  /** The shops that there were before it. It may have left one more. */
  get before(): ReadonlySet<unknown> | undefined {
    const ids = this.#memory.read(EARLIER)
    return Array.isArray(ids) ? new Set(ids) : undefined
  }

  begin(shops: readonly Shop[]) {
    this.#memory.write(
      EARLIER,
      shops.map(({ id }) => id),
    )
  }

  end() {
    this.#memory.write(EARLIER, undefined)
  }
}

/** The form for a further shop. The server has no place yet for the kind of licence and the hour. */
export class AddShopState extends InApp {
  name = ''
  address = ''
  licenseNumber = ''
  licenseType: (typeof LICENSE_CHOICES)[number] = 'FL-2'
  dayHour: (typeof DAY_HOURS)[number] = 6
  readonly making: Action
  readonly work: Work
  /** How often the button was pressed. */
  tries = 0
  private isOver = false
  readonly #once = new SentOnce(this.app)
  readonly #earlier = this.app.get(EarlierTry)
  readonly #service = this.app.get(ShopService)
  readonly #shops = this.app.get(ShopSelectionProvider)
  readonly #groups = this.app.get(ChatGroupsController)
  readonly #bhasha = this.app.get(Bhasha)

  constructor(app: App) {
    super(app)
    this.making = new Action(app)
    this.work = new Work(() => {
      const { name, address, licenseNumber, licenseType, dayHour } = this
      return { name, address, licenseNumber, licenseType, dayHour }
    })
    makeState(this, { making: false })
  }

  /** Begins with what was typed when the app ended, or when its user was led elsewhere. The new shop ends it. */
  start(): () => void {
    return keepUntilOver(this.app, {
      form: 'further_shop',
      once: this.#once,
      isOver: () => this.isOver,
      work: this.work,
      bringBack: (typed) =>
        this.change({
          name: typed.required('text', 'name'),
          address: typed.required('text', 'address'),
          licenseNumber: typed.required('text', 'licenseNumber'),
          licenseType: LICENSE_CHOICES.find((type) => type === typed.text('licenseType')) ?? this.licenseType,
          dayHour: DAY_HOURS.find((hour) => hour === typed.number('dayHour')) ?? this.dayHour,
        }),
    })
  }

  /** Nothing of it comes back. */
  forget() {
    this.isOver = true
  }

  change(fields: Partial<Pick<this, 'name' | 'address' | 'licenseNumber' | 'licenseType' | 'dayHour'>>) {
    Object.assign(this, fields)
  }

  /** Answers the id of the new shop. */
  create(): Promise<string | undefined> {
    const t = this.#bhasha.of(shopTexts)
    this.tries += 1
    return this.making.run(async () => {
      if (!this.name.trim()) return new Refusal(t.shopNameNeeded)
      const { shop, said } = await this.makeOrFind()
      if (shop) this.forget()
      if (!this.making.isCurrent) return new Refusal('')
      if (!shop) {
        // After a lost answer it may be there, and the home is to show it.
        void this.#shops.loadShops()
        return new Refusal(devanagariOrFallback(said, t.shopNotCreated))
      }
      this.#earlier.end()
      this.#shops.addAndSelectShop(shop)
      void this.#groups.refresh({ force: true })
      return shop.id
    })
  }

  private async makeOrFind(): Promise<{ shop?: Shop | undefined; said?: string | undefined }> {
    const { name, address, licenseNumber } = this
    const earlier = this.#earlier
    if (earlier.before) {
      const { data, said } = await this.#service.getShops()
      const shop = this.madeAmong(data)
      if (shop || !data) return { shop, said }
    }
    await this.#shops.ensureLoaded()
    if (!this.making.isCurrent) return {}
    if (!earlier.before) earlier.begin(this.#shops.shops)
    const form = { name, address, licenseNumber, phone: '', latitude: undefined, longitude: undefined }
    const answer = await this.#service.createShop(form, this.#once.id)
    const { success, data, said } = answer
    if (success && data) return { shop: isSame(data.name, name) ? data : await this.rename(data, form) }
    // A 409 may be the answer to a request that the browser has sent once more by itself.
    if (!answer.mayHaveArrived || (isRefusal(answer.statusCode) && answer.statusCode !== 409)) {
      earlier.end()
      return { said }
    }
    // Perhaps only the answer got lost.
    return { shop: this.madeAmong((await this.#service.getShops()).data), said }
  }

  /** An earlier try has made it, whose answer was lost. Since then its user has named it anew. */
  private async rename(made: Shop, typed: NewShop): Promise<Shop> {
    const { data } = await this.#service.updateShop({ ...made, ...typed }, new SentOnce(this.app).id)
    return data ?? made
  }

  private madeAmong(shops: readonly Shop[] | undefined): Shop | undefined {
    // Servers tidy an address, and some lists name none.
    const isThere = (made: string) => !made.trim() || !this.address.trim() || isSame(made, this.address)
    return shops?.find(
      (one) => !this.#earlier.before?.has(one.id) && isSame(one.name, this.name) && isThere(one.address),
    )
  }
}

const isSame = (made: string, typed: string) => made.replace(/\s/g, '') === typed.replace(/\s/g, '')

/** What the server says in Hindi is meant for the user, the rest for developers. */
export function devanagariOrFallback(text: string | undefined, fallback: string): string {
  const said = text?.trim() ?? ''
  return /[\u0900-\u097F]/.test(said) ? said : fallback
}
