/*
 * Holds what is typed in the shop form, tells what is wrong with it and saves it. The constructor
 * settles the kind: without a shop, an `Entry` brings the work and the saving along; with one,
 * both are made here. `save` turns the errors on, stops at them unless the saving is locked, and
 * sends what `#read` makes of the text to `createShop` or `updateShop`.
 */
import type { App } from '#core/App.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { asNumber } from '#core/json/convert.ts'
import { makeState } from '#core/makeState.ts'
import { Entry } from '#core/pending/Entry.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopProvider } from '#data/people/shops/ShopProvider.ts'
import type { NewShop } from '#data/people/shops/ShopService.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { peopleTexts } from '../texts/index.ts'

export type ShopField = 'name' | 'address' | 'phone' | 'licenseNumber' | 'latitude' | 'longitude'
/**
 * The coordinates are text too, so a half-typed number such as "12." can stay in its field; they
 * are converted only for the check and for the request.
 */
type Typed = Readonly<Record<ShopField, string>>

/**
 * Applies only to a phone that isn't empty: nine characters are too few, ten pass, and so does
 * none at all.
 */
const LEAST_PHONE = 10

/** What is wrong with each field. */
function shopProblems(
  t: TextsOf<typeof peopleTexts>,
  { name, address, phone, latitude, longitude }: Typed,
): Partial<Typed> {
  // An empty coordinate is fine, since a shop needs no place. With `most` at 90, "-90" passes and
  // "91" is too far; text that isn't a number gets the other message.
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
  // Fields in order must not stay as keys, because `save` counts the keys: six of them with
  // undefined values would stop each save.
  return Object.fromEntries(Object.entries(found).filter(([, problem]) => problem))
}

/** The older form for a shop, new or changed. */
export class ShopFormState extends InApp {
  typed: Typed
  isActive: boolean
  readonly work: Work
  readonly saving: SureSave
  /** Of a new one. What is changed isn't kept: it may be another one by then. */
  readonly entry: Entry<NewShop> | undefined
  /** Before the first try nothing is called wrong. */
  private wasTried = false
  readonly #shop: Shop | undefined
  readonly #shops = this.app.get(ShopProvider)

  constructor(app: App, shop: Shop | undefined) {
    super(app)
    this.#shop = shop
    // `??` and not `||`, so that a number 0 is shown as "0" and only a missing value leaves the
    // field empty.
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
    // A function, because `change` replaces `typed`: an object built once here would keep the
    // first values.
    const read = () => ({ ...this.typed, isActive: this.isActive })
    if (!shop)
      this.entry = new Entry(app, {
        form: 'shop',
        typed: {
          read,
          bringBack: (typed) => {
            // What is brought back counts as untried, so its gaps aren't marked before the next
            // save.
            this.wasTried = false
            for (const field of Object.keys(this.typed) as ShopField[])
              this.change(field, typed.required('text', field))
          },
        },
        waits: true,
        day: 'none',
        request: () => this.#read(),
        ...this.#shops.booking,
      })
    // A new shop must use the entry's own work and saving. With a second pair, the screen would
    // watch a saving that `createShop` never touches.
    this.work = this.entry?.work ?? new Work(read)
    this.saving = this.entry?.saving ?? new SureSave(app)
    makeState(this, { entry: false, saving: false })
  }

  /**
   * Worked out from the current text at each read, so a message goes away as soon as its field is
   * right.
   */
  get errors(): Partial<Typed> {
    return this.wasTried ? shopProblems(this.app.get(Bhasha).of(peopleTexts), this.typed) : {}
  }

  change(field: ShopField, text: string) {
    this.typed = { ...this.typed, [field]: text }
  }

  /**
   * The screen passes this method on bare, as `state.setActive`, so it has to keep its `this`.
   */
  setActive(isActive: boolean) {
    this.isActive = isActive
  }

  async save(): Promise<boolean> {
    // Must come before `errors` is read: until it is set, `errors` is empty, and a first save
    // without a name would be sent.
    this.wasTried = true
    if (!this.saving.locked && Object.keys(this.errors).length) return false
    const typed = this.#read()
    if (this.entry) {
      await this.#shops.createShop(typed, this.entry.save)
      // Only 'saved' counts as done. In any other state the form stays open.
      return this.saving.state === 'saved'
    }
    // Without an entry the constructor was given a shop, so it is there.
    const shop = this.#shop!
    // What isn't sent stays there as it is.
    const others = { email: undefined, licenseFile: undefined }
    const changed = { ...typed, ...others, id: shop.id, isActive: this.isActive }
    return this.#shops.updateShop(changed, shop, this.saving)
  }

  /**
   * Makes the request's values from the text. If a shop at latitude 28.5 has its field emptied and
   * no number is read, `28.5 && 0` gives 0; for a new shop the same field gives undefined.
   */
  #read(): NewShop {
    const { name, address, phone, licenseNumber, latitude, longitude } = this.typed
    return {
      name: name.trim(),
      address: address.trim(),
      phone: phone.trim(),
      licenseNumber: licenseNumber.trim(),
      // A shop without a place isn't at 0, 0; one that had a place loses it by that.
      latitude: asNumber(latitude) ?? (this.#shop?.latitude && 0),
      longitude: asNumber(longitude) ?? (this.#shop?.longitude && 0),
    }
  }
}
