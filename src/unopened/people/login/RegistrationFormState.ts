import { runInAction } from 'mobx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import { tenIndianDigits } from '#core/phone/indianMobile.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopProvider } from '#data/people/shops/ShopProvider.ts'
import type { NewOwner } from './screens.ts'
import { whyNotSignedIn } from './whyNotSignedIn.ts'

const TRIES = 3
const TRY_AGAIN_MS = 3000

/** The firm and its first shop. */
export class RegistrationFormState extends InApp {
  company = ''
  shopName = ''
  shopAddress = ''
  busy = false
  isAsked = false
  error = ''
  /** The number has an account: perhaps the answer to an earlier try was lost. */
  hasAccount = false
  readonly owner: NewOwner
  readonly #auth = this.app.get(AuthProvider)

  constructor(app: App, owner: NewOwner) {
    super(app)
    this.owner = owner
    makeState(this, { owner: false })
  }

  get companyError(): string {
    const { length } = this.company.trim()
    if (length === 0) return 'Please enter your business name'
    return length < 2 ? 'Business name must be at least 2 characters' : ''
  }

  get shopNameError(): string {
    return this.shopName.trim() ? '' : 'Please enter your shop name'
  }

  get shopAddressError(): string {
    return this.shopAddress.trim() ? '' : 'Please enter your shop address'
  }

  change(fields: Partial<Pick<this, 'company' | 'shopName' | 'shopAddress'>>) {
    Object.assign(this, fields)
  }

  /** true: the account is there, and somebody is signed in. */
  async register(): Promise<boolean> {
    this.isAsked = true
    if (this.busy || this.companyError || this.shopNameError || this.shopAddressError) return false
    this.busy = true
    this.error = ''
    const { phone, email = '', fullName = '', registrationToken = '' } = this.owner
    const companyName = this.company.trim()
    const isThere = await this.#auth.register({
      companyName,
      tenantName: tenantNameOf(companyName, phone),
      ...namesOf(fullName),
      email: email.trim(),
      phone,
      registrationToken,
    })
    // In the app the page has gone by now, and the shop is needed all the same.
    if (isThere) await this.addFirstShop()
    runInAction(() => {
      this.busy = false
      if (isThere) return
      this.hasAccount = this.#auth.failure?.statusCode === 409
      this.error = whyNotSignedIn(this.app, 'Registration failed. Please try again.')
    })
    return isThere
  }

  private async addFirstShop() {
    const shops = this.app.get(ShopProvider)
    const shop = {
      name: this.shopName.trim(),
      address: this.shopAddress.trim(),
      phone: this.owner.phone,
      licenseNumber: '',
      latitude: undefined,
      longitude: undefined,
    }
    // A new firm has none yet.
    const { saving, save } = entryOf(this.app, { ...shops.booking, before: async () => [] })
    const create = () => shops.createShop(shop, () => save(shop))
    await create()
    for (let tries = 1; saving.state === 'unknown' && tries < TRIES; tries++) {
      await this.app.platform.clock.wait(TRY_AGAIN_MS)
      await create()
    }
    const { state: end } = saving
    if (end === 'saved') SnackbarHelper.showSuccess('Registration successful! Welcome to Brevanto.', 4000)
    else if (end === 'refused') {
      SnackbarHelper.showWarning('Registration successful! You can set up your shop later.', 4000)
    } else if (end === 'unknown') {
      // Whoever simply adds it later would have it twice.
      SnackbarHelper.showWarning('Registration successful! Check whether your shop is there before you add it.', 8000)
    }
  }
}

/** Of a name in another script nothing is left, and two such firms would have one name. */
export function tenantNameOf(company: string, phone: string): string {
  const words = company.toLowerCase().replace(/[^a-z0-9\s]/g, '')
  return words.trim().replace(/\s+/g, '-') || `shop-${tenIndianDigits(phone) ?? phone}`
}

/** Who has one name only has it as first and as last name. */
export function namesOf(fullName: string): { firstName: string; lastName: string } {
  const [firstName = '', ...rest] = fullName.trim().split(' ')
  return { firstName, lastName: rest.length ? rest.join(' ') : firstName }
}
