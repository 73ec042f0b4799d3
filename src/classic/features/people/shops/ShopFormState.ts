import type { App } from '#core/App.ts'
import { keepTyped } from '#core/drafts/keepTyped.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { asNumber } from '#core/json/convert.ts'
import { makeState } from '#core/makeState.ts'
import { ComparedSave } from '#core/pending/ComparedSave.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopProvider } from '#data/people/shops/ShopProvider.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { peopleTexts } from '../texts/index.ts'

export type ShopField = 'name' | 'address' | 'phone' | 'licenseNumber' | 'latitude' | 'longitude'
type Typed = Readonly<Record<ShopField, string>>

const LEAST_PHONE = 10

/** What is wrong with each field. */
function shopProblems(
  t: TextsOf<typeof peopleTexts>,
  { name, address, phone, latitude, longitude }: Typed,
): Partial<Typed> {
  const beyond = (typed: string, most: number, wrong: string, tooFar: string) => {
    if (!typed.trim()) return undefined
    const degrees = asNumber(typed)
    if (degrees === undefined) return wrong
    return Math.abs(degrees) > most ? tooFar : undefined
  }
  const found: Record<string, string | undefined> = {
    name: name.trim() ? undefined : t.shopNameNeeded,
    address: address.trim() ? undefined : t.addressNeeded,
    phone: phone && phone.length < LEAST_PHONE ? t.phoneTooShort : undefined,
    latitude: beyond(latitude, 90, t.wrongLatitude, t.latitudeRange),
    longitude: beyond(longitude, 180, t.wrongLongitude, t.longitudeRange),
  }
  return Object.fromEntries(Object.entries(found).filter(([, problem]) => problem))
}

/** The older form for a shop, new or changed. */
export class ShopFormState extends InApp {
  typed: Typed
  isActive: boolean
  readonly work: Work
  /** Before the first try nothing is called wrong. */
  private wasTried = false
  readonly #shop: Shop | undefined
  readonly #shops = this.app.get(ShopProvider)
  readonly #saving: ComparedSave<readonly Shop[]>

  constructor(app: App, shop: Shop | undefined) {
    super(app)
    this.#shop = shop
    this.#saving = new ComparedSave(app)
    const text = (value: string | number | undefined) => String(value ?? '')
    this.typed = {
      name: text(shop?.name),
      address: text(shop?.address),
      phone: text(shop?.phone),
      licenseNumber: text(shop?.licenseNumber),
      latitude: text(shop?.latitude),
      longitude: text(shop?.longitude),
    }
    this.isActive = shop?.isActive ?? true
    this.work = new Work(() => ({ ...this.typed, isActive: this.isActive }))
    makeState(this, { saving: false })
  }

  get saving(): SureSave {
    return this.#saving.saving
  }

  get errors(): Partial<Typed> {
    return this.wasTried ? shopProblems(this.app.get(Bhasha).of(peopleTexts), this.typed) : {}
  }

  /**
   * A new shop begins with what was typed when the app ended, or when he went back. The answer ends it, and keeps the
   * rest. Of one that is changed nothing is kept: it may be another one by then.
   */
  start(): (() => void) | undefined {
    if (this.#shop) return undefined
    return keepTyped(this.app, {
      form: 'shop',
      sure: this.#saving,
      work: this.work,
      bringBack: (typed) => {
        for (const field of Object.keys(this.typed) as ShopField[]) this.change(field, typed.required('text', field))
      },
    })
  }

  change(field: ShopField, text: string) {
    this.typed = { ...this.typed, [field]: text }
  }

  setActive(isActive: boolean) {
    this.isActive = isActive
  }

  async save(): Promise<boolean> {
    this.wasTried = true
    if (!this.saving.locked && Object.keys(this.errors).length) return false
    const { name, address, phone, licenseNumber, latitude, longitude } = this.typed
    const typed = {
      name: name.trim(),
      address: address.trim(),
      phone: phone.trim(),
      licenseNumber: licenseNumber.trim(),
      // A shop without a place isn't at 0, 0; one that had a place loses it by that.
      latitude: asNumber(latitude) ?? (this.#shop?.latitude && 0),
      longitude: asNumber(longitude) ?? (this.#shop?.longitude && 0),
    }
    if (!this.#shop) return this.#shops.createShop(typed, this.#saving)
    // What isn't sent stays there as it is.
    const others = { email: undefined, licenseFile: undefined }
    const shop = { ...typed, ...others, id: this.#shop.id, isActive: this.isActive }
    return this.#shops.updateShop(shop, this.#shop, this.saving)
  }
}
