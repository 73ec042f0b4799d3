import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { Entry } from '#core/pending/Entry.ts'
import { typedIn } from '#core/pending/typedIn.ts'
import { ShopProvider } from '#data/people/shops/ShopProvider.ts'
import type { NewShop } from '#data/people/shops/ShopService.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderFurtherShop } from './olderFurtherShop.ts'

export const LICENSE_CHOICES = ['FL-2', 'FL-2A', 'FL-3', 'CL', 'aur'] as const
export const DAY_HOURS = [0, 4, 6, 8] as const
/** The form for a further shop. The server has no place yet for the kind of licence and the hour. */
export class AddShopState extends InApp {
  name = ''
  address = ''
  licenseNumber = ''
  licenseType: (typeof LICENSE_CHOICES)[number] = 'FL-2'
  dayHour: (typeof DAY_HOURS)[number] = 6
  wrong = ''
  readonly entry: Entry<NewShop>

  constructor(app: App) {
    super(app)
    this.entry = new Entry(app, {
      form: 'further_shop',
      typed: typedIn(this, 'name', 'address', 'licenseNumber', 'licenseType', 'dayHour'),
      waits: true,
      day: 'none',
      request: () => this.#shop,
      older: [olderFurtherShop(app)],
      ...app.get(ShopProvider).booking,
    })
    makeState(this, { entry: false })
  }

  change(fields: Partial<Pick<this, 'name' | 'address' | 'licenseNumber' | 'licenseType' | 'dayHour'>>) {
    Object.assign(this, fields)
    this.wrong = ''
  }

  /** Answers the id of the new shop. */
  async create(): Promise<string | undefined> {
    this.wrong = this.name.trim() ? '' : this.app.get(Bhasha).of(shopTexts).shopNameNeeded
    if (this.wrong) return undefined
    return (await this.app.get(ShopProvider).createShop(this.#shop, this.entry.save))?.id
  }

  get #shop(): NewShop {
    const { name, address, licenseNumber } = this
    return { name, address, licenseNumber, phone: '', latitude: undefined, longitude: undefined }
  }
}

/** What the server says in Hindi is meant for the user, the rest for developers. */
export function devanagariOrFallback(text: string | undefined, fallback: string): string {
  const said = text?.trim() ?? ''
  return /[\u0900-\u097F]/.test(said) ? said : fallback
}
