/*
 * Holds the form that registers a firm with its shops, checks it and sends it with the proof of
 * the phone number. Nothing is marked wrong before the first `submit`; from then on the checks
 * follow the typing. What the server refuses is kept apart from these checks and comes before them
 * where both speak. `submit` forgets the server's last answer, checks the form, takes the token
 * from `RegistrationTokenStore` and sends. It resolves to the next place, or to undefined when the
 * user stays on the page.
 */
import { observableRef, runInAction } from 'mobx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { EmailValidator } from '#core/text/EmailValidator.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { DukaanGalti, FirebaseRegisterNatija, ShopListError } from '#data/people/account/registrationRecords.ts'
import { checkShopCount, MOST_NEW_SHOPS, parseShopCount, validateShopNames } from '#data/people/shops/shopList.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { RegistrationTokenStore } from '#unopened/people/account/RegistrationTokenStore.ts'
import type { NextPlace } from './screens.ts'

/**
 * The keys by which the server's `fieldErrors` are looked up, so they differ from the names of the
 * properties here.
 */
type Field = 'business_name' | 'owner_name' | 'email' | 'address'

/** The page speaks Hinglish, whatever the app speaks. */
const GALTI: Readonly<Record<DukaanGalti, string>> = {
  gintiGalat: '1 se 20 tak sankhya likhiye',
  bahut: 'Ek saath 20 dukaanon tak',
  khaali: 'Is dukaan ka naam likhiye',
  chhota: 'Kam se kam 2 akshar',
  lamba: '60 akshar tak',
  dohra: 'Yeh naam doosri dukaan ka bhi hai',
}
const TOO_OLD = 'OTP ki miyaad khatam — dobara OTP karein.'
const IS_TAKEN = 'Yeh number/email pehle se darj hai.'
const SOMETHING_WRONG = 'Kuchh jaankari galat hai.'
const INCOMPLETE = 'Server se adhoora jawab aaya. Dobara koshish karein.'
const NOT_REGISTERED = 'Registration nahi ho paya. Dobara koshish karein.'
/**
 * One empty map for every case without errors. It is shared, so put a new map in its place rather
 * than write to it.
 */
const NONE: ReadonlyMap<number, DukaanGalti> = new Map()

/** A firm with all its shops, for a number that was just proved. */
export class FirebaseRegistrationState extends InApp {
  business = ''
  shopCount = ''
  /** One for each shop that there may be. A hidden one keeps its text. */
  shopNames: readonly string[] = Array.from({ length: MOST_NEW_SHOPS }, () => '')
  ownerName = ''
  email = ''
  address = ''
  busy = false
  isAsked = false
  error = ''
  /** Number or address have an account: perhaps the answer to an earlier try was lost. */
  hasAccount = false
  /**
   * The server's complaint about the count. It stands until the count is changed or the form is
   * sent again.
   */
  private countError: DukaanGalti | undefined = undefined
  private nameErrors = NONE
  private fieldErrors: Readonly<Record<string, string>> = {}
  readonly #phone: string
  readonly #auth = this.app.get(AuthProvider)
  readonly #bhasha = this.app.get(Bhasha)
  readonly #newNumbers = this.app.get(RegistrationTokenStore)

  constructor(app: App, phone: string) {
    super(app)
    this.#phone = phone
    // These three are watched by reference alone: a change inside the array, map or object would
    // go unseen, so the methods replace them whole.
    makeState<this, 'nameErrors' | 'fieldErrors'>(this, {
      shopNames: observableRef,
      nameErrors: observableRef,
      fieldErrors: observableRef,
    })
  }

  /**
   * Asking has an effect: a token that is 900 000 ms old or more is thrown away and counts as
   * none.
   */
  get isProved(): boolean {
    return this.#newNumbers.tokenOf(this.#phone) !== undefined
  }

  /** The fields that are shown, each with what is wrong with it. */
  get shops(): readonly { readonly name: string; readonly error: string }[] {
    // A count that can't be parsed shows no fields. A count of 3 shows the first three names; if
    // it goes to 2 and back, the third is still there.
    const names = this.shopNames.slice(0, parseShopCount(this.shopCount) ?? 0)
    const wrong = this.isAsked ? validateShopNames(names) : NONE
    return names.map((name, at) => {
      // The server's word wins over our own check for the same shop.
      const galti = this.nameErrors.get(at) ?? wrong.get(at)
      return { name, error: galti ? GALTI[galti] : '' }
    })
  }

  get wrongCount(): string {
    const galti = this.countError ?? (this.isAsked ? checkShopCount(this.shopCount) : undefined)
    return galti ? GALTI[galti] : ''
  }

  /** What is wrong with a field: the server's word, else our own. */
  errorOf(field: Field): string {
    return this.fieldErrors[field] || (this.isAsked ? this.ownErrorOf(field) : '')
  }

  /**
   * Leaves `fieldErrors` alone, so the server's word about a field stays beside it until the next
   * `submit`.
   */
  change(fields: Partial<Pick<this, 'business' | 'ownerName' | 'email' | 'address'>>) {
    Object.assign(this, fields)
  }

  setShopCount(count: string) {
    this.shopCount = count
    this.countError = undefined
    this.nameErrors = NONE
  }

  /**
   * `nameErrors` holds at most one entry, so an edit of that shop drops the whole map. An edit of
   * another shop leaves it.
   */
  setShopName(at: number, name: string) {
    this.shopNames = this.shopNames.with(at, name)
    if (this.nameErrors.has(at)) this.nameErrors = NONE
  }

  async submit(): Promise<NextPlace | undefined> {
    if (this.busy) return undefined
    this.isAsked = true
    // Must come before the check: `isRight` also counts the server's old errors, so a field
    // refused once would block each later try, even when corrected.
    this.forget()
    if (!this.isRight) return undefined
    // Read anew for each try, since the token may have run out while the form was being filled in.
    // This comes before `busy` is set, so the early return leaves nothing to undo.
    const registrationToken = this.#newNumbers.tokenOf(this.#phone)
    if (registrationToken === undefined) return this.proveAgain()
    this.busy = true
    // `shops` holds just the fields that are shown, so text kept in hidden ones isn't sent.
    const result = await this.#auth.registerWithFirebase({
      registrationToken,
      businessName: this.business.trim(),
      shops: this.shops.map(({ name }) => name.trim()),
      ownerName: this.ownerName.trim(),
      email: this.email.trim(),
      address: this.address.trim(),
    })
    // After an await the code no longer runs inside the action that it began in, so the changes
    // are wrapped in one again.
    return runInAction(() => {
      this.busy = false
      if (result.kism === 'tokenPurana') return this.proveAgain()
      if (result.kism === 'hoGaya') {
        SnackbarHelper.showSuccess('Dukan darj ho gayi — swagat hai!', 4000)
        return { to: 'shopSetup' } as const
      }
      this.showRefusal(result)
      return undefined
    })
  }

  /** The proof has gone, or is given up. */
  proveAgain(text = TOO_OLD): NextPlace {
    this.#newNumbers.clear()
    SnackbarHelper.showInfo(text)
    return { to: 'login' }
  }

  /**
   * Relies on `isAsked` being true, as our own checks are silent before that. No shops at all
   * would pass `every`, so it falls to `wrongCount` to refuse a bad count. The address has no
   * check of its own and isn't asked about.
   */
  private get isRight(): boolean {
    const fields: readonly Field[] = ['business_name', 'owner_name', 'email']
    return !this.wrongCount && this.shops.every(({ error }) => !error) && !fields.some((field) => this.errorOf(field))
  }

  private forget() {
    this.error = ''
    this.hasAccount = false
    this.fieldErrors = {}
    this.countError = undefined
    this.nameErrors = NONE
  }

  private ownErrorOf(field: Field): string {
    const [business, owner, email] = [this.business, this.ownerName, this.email].map((text) => text.trim())
    if (field === 'business_name') return business ? '' : 'Business ka naam likhein'
    if (field === 'owner_name' && !owner) return 'Maalik ka naam likhein'
    // Wants a space between two words: "Asha" is refused and "Asha Patil" passes. The text is
    // trimmed first, so "Asha " is refused too.
    if (field === 'owner_name') return /\s/.test(owner!) ? '' : 'Poora naam likhein (First Last)'
    if (field === 'email' && !email) return 'Email likhein'
    if (field === 'email') return EmailValidator.isValid(email!) ? '' : 'Sahi email likhein'
    return ''
  }

  private showRefusal({ kism, status, failure, fieldErrors, shopListError }: FirebaseRegisterNatija) {
    this.hasAccount = kism === 'pehleSe'
    if (shopListError) return this.showShopListError(shopListError)
    // For other kinds the errors are still empty, because `submit` cleared them, and the general
    // text below is used.
    if (kism === 'galatField') this.fieldErrors = fieldErrors
    // The general text is left out when a field already shows the reason. An error under some
    // other key has no field to stand at, so it doesn't count here.
    const isShown = ['business_name', 'owner_name', 'email', 'address'].some((field) => this.fieldErrors[field])
    if (isShown) return
    // A status of 200 that still ends here brought no usable success, so it is told as an
    // incomplete answer.
    const failed = status === 200 ? INCOMPLETE : kism === 'galatField' ? SOMETHING_WRONG : NOT_REGISTERED
    this.error = this.hasAccount ? IS_TAKEN : failureText(this.#bhasha, failure, failed)
  }

  private showShopListError({ galti, index }: ShopListError) {
    // A name error needs a field that is on the page. With three shops, index 2 marks the third;
    // index 3, or none, goes to the general error, where it can be seen.
    if (galti === 'bahut' || galti === 'gintiGalat') this.countError = galti
    else if (index !== undefined && index >= 0 && index < this.shops.length) this.nameErrors = new Map([[index, galti]])
    else this.error = GALTI[galti]
  }
}
