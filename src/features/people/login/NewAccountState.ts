import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { keepUntilOver } from '#core/drafts/keepUntilOver.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { DukaanGalti, ShopListError } from '#data/people/account/registrationRecords.ts'
import { accountTexts } from '#data/people/account/texts/index.ts'
import { readRajya, type V2Rajya } from '#data/people/places/V2RajyaSuchi.ts'
import { checkShopCount, MOST_NEW_SHOPS, parseShopCount, validateShopNames } from '#data/people/shops/shopList.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { registrationFailure } from './registrationFailure.ts'
import { shopListText } from './shopListText.ts'
import { loginTexts } from './texts/index.ts'
import type { V2LoginState } from './V2LoginState.ts'

/** Which field the page has to bring into view; that of a shop by its place in the list. */
export type WrongField = 'owner' | 'firm' | 'count' | 'place' | 'consent' | number

type Errors = ReadonlyMap<number, DukaanGalti>
const NONE: Errors = new Map()

/** The form of a new account. It keeps what was typed when the number has to be proved anew. */
export class NewAccountState extends InApp {
  /** Whoever proves another number is another person. */
  readonly phone: string
  ownerName = ''
  firmName = ''
  shopCount = ''
  /** One for each shop that there may be. A hidden one keeps its text. */
  shopNames: readonly string[] = Array.from({ length: MOST_NEW_SHOPS }, () => '')
  rajya: V2Rajya | undefined = undefined
  shahar = ''
  /** The city isn't in the list: the user types it. */
  typesCity = false
  typedCity = ''
  consent = false
  countError: DukaanGalti | undefined = undefined
  /** A new object each time, so that the same field can be shown twice. */
  wrongField: { readonly field: WrongField } | undefined = undefined
  private nameErrors = NONE
  private serverNameErrors = NONE
  private namesChecked = false
  private isAsked = false
  /** The number has its account. */
  private isOver = false
  #stopKeeping: (() => void) | undefined
  readonly #login: V2LoginState
  readonly #auth = this.app.get(AuthProvider)
  readonly #bhasha = this.app.get(Bhasha)

  constructor(app: App, login: V2LoginState) {
    super(app)
    this.phone = login.fullPhone
    this.#login = login
    makeState<this, 'nameErrors' | 'serverNameErrors'>(this, {
      phone: false,
      shopNames: observableRef,
      rajya: observableRef,
      wrongField: observableRef,
      nameErrors: observableRef,
      serverNameErrors: observableRef,
    })
  }

  /**
   * Begins with what was typed for this number before the page was loaded anew, and keeps it until the account is there.
   * The consent is given anew.
   */
  start() {
    const work = new Work(() => {
      const { ownerName, firmName, shopCount, shopNames, rajya, shahar, typesCity, typedCity } = this
      return { ownerName, firmName, shopCount, shopNames, rajya, shahar, typesCity, typedCity }
    })
    this.#stopKeeping ??= keepUntilOver(this.app, {
      work,
      owner: this.phone,
      form: 'account',
      isOver: () => this.isOver,
      bringBack: (typed) => {
        const names = typed.texts('shopNames')
        this.ownerName = typed.required('text', 'ownerName')
        this.firmName = typed.required('text', 'firmName')
        this.shopNames = this.shopNames.map((_, index) => names[index] ?? '')
        this.gintiBadli(typed.required('text', 'shopCount'))
        this.rajya = typed.object('rajya', readRajya)
        this.shahar = typed.required('text', 'shahar')
        this.typesCity = typed.isTrue('typesCity')
        this.typedCity = typed.required('text', 'typedCity')
      },
    })
  }

  /** The fields that are shown. */
  get shops(): readonly { readonly name: string; readonly error: DukaanGalti | undefined }[] {
    return this.shopNames.slice(0, parseShopCount(this.shopCount) ?? 0).map((name, index) => ({
      name,
      error: this.nameErrors.get(index) ?? this.serverNameErrors.get(index),
    }))
  }

  /** Which of the two names is asked for: one at a time, and only until it is there. */
  get missingName(): 'owner' | 'firm' | undefined {
    if (!this.isAsked) return undefined
    if (!this.ownerName.trim()) return 'owner'
    return this.firmName.trim() ? undefined : 'firm'
  }

  get city(): string {
    return this.typesCity ? this.typedCity.trim() : this.shahar
  }

  setOwnerName(name: string) {
    this.ownerName = name
    this.mended()
  }
  setFirmName(name: string) {
    this.firmName = name
    this.mended()
  }
  setConsent(consent: boolean) {
    this.consent = consent
    this.mended()
  }
  setTypedCity(city: string) {
    this.typedCity = city
    this.mended()
  }

  gintiBadli(count: string) {
    this.mended()
    this.shopCount = count
    this.countError = count.trim() ? checkShopCount(count) : undefined
    const shown = this.shops.length
    this.serverNameErrors = new Map([...this.serverNameErrors].filter(([index]) => index < shown))
    if (this.namesChecked) this.checkNames()
  }

  setShopName(index: number, name: string) {
    this.mended()
    this.shopNames = this.shopNames.with(index, name)
    this.serverNameErrors = new Map([...this.serverNameErrors].filter(([wrong]) => wrong !== index))
    if (this.namesChecked) this.checkNames()
  }

  chooseRajya(rajya: V2Rajya) {
    if (rajya.code === this.rajya?.code) return
    this.rajya = rajya
    this.shahar = ''
    this.typesCity = false
    this.typedCity = ''
    this.mended()
  }

  /** Without a name the user types it himself. */
  chooseCity(name: string | undefined) {
    this.typesCity = name === undefined
    this.shahar = name ?? ''
    this.mended()
  }

  async khataBanao(): Promise<void> {
    const { rajya, city } = this
    const login = this.#login
    if (login.busy) return
    const t = this.#bhasha.of(accountTexts)
    const [ownerName, businessName] = [this.ownerName.trim(), this.firmName.trim()]
    this.isAsked = true
    if (this.missingName) {
      this.wrongField = { field: this.missingName }
      return login.end()
    }
    const shops = this.checkShopList()
    if (!rajya || !city) {
      if (shops) this.wrongField = { field: 'place' }
      return login.end(this.#bhasha.of(shopTexts).chooseStateAndCity)
    }
    if (!shops) return login.end()
    if (!this.consent) {
      this.wrongField = { field: 'consent' }
      return login.end(t.consentNeeded)
    }
    const { registrationToken } = login
    if (!registrationToken) return login.proveAgain(this.#bhasha.of(loginTexts).otpExpired)
    login.begin()
    const state = rajya.en
    const account = { registrationToken, businessName, shops, ownerName, address: `${city}, ${state}`, state, city }
    const result = await this.#auth.registerWithFirebase(account)
    if (result.status === 200 || result.status === 409) this.forget()
    // The router leaves this screen by itself.
    if (result.kism === 'hoGaya') return
    runInAction(() => {
      login.end()
      if (result.shopListError) return this.applyShopListError(result.shopListError)
      const { text, back } = registrationFailure(this.#bhasha, result)
      if (back) login.proveAgain(text)
      else login.end(text)
    })
  }

  private forget() {
    this.isOver = true
    this.#stopKeeping?.()
  }

  /** The trimmed names, or nothing when a field has to be put right first. */
  private checkShopList(): string[] | undefined {
    this.namesChecked = true
    this.serverNameErrors = NONE
    this.countError = checkShopCount(this.shopCount)
    this.checkNames()
    const [firstWrong] = this.nameErrors.keys()
    const field = this.countError ? 'count' : firstWrong
    if (field === undefined) return this.shops.map(({ name }) => name.trim())
    this.wrongField = { field }
    return undefined
  }

  private checkNames() {
    this.nameErrors = validateShopNames(this.shops.map(({ name }) => name))
  }

  private applyShopListError({ galti, index }: ShopListError) {
    if (galti === 'bahut' || galti === 'gintiGalat') {
      this.countError = galti
      this.wrongField = { field: 'count' }
    } else if (index !== undefined && index >= 0 && index < this.shops.length) {
      this.serverNameErrors = new Map([...this.serverNameErrors, [index, galti]])
      this.wrongField = { field: index }
    } else {
      this.#login.end(shopListText(this.#bhasha.of(shopTexts), galti))
    }
  }

  /** What was said of the form as it was holds no longer. */
  private mended() {
    if (this.#login.errorText && !this.#login.busy) this.#login.end()
  }
}
