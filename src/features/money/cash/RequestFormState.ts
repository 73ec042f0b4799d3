import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { CashClient } from '#data/money/cash/CashClient.ts'
import { type CashRequestSave, cashRequestSave } from '#data/money/cash/cashRequestSave.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { isPersonGone } from './cashActionErrorText.ts'
import type { CashForm } from './doors.ts'
import { peopleToAsk } from './peopleToAsk.ts'

interface NamedShop {
  readonly id: string
  readonly name: string
}

/** The form by which somebody asks a colleague for cash. */
export class RequestFormState extends InApp {
  amount = ''
  reason = ''
  personId = ''
  /** What is missing in the form. */
  error = ''
  readonly people: Load<ReturnType<typeof peopleToAsk>>
  readonly work: Work
  private picked: NamedShop | undefined = undefined
  /** People of whom the server has said that they are gone. */
  readonly #gone = new Set<string>()
  readonly #form: CashForm
  readonly #saving: CashRequestSave
  readonly #bhasha = this.app.get(Bhasha)
  readonly #shops = this.app.get(ShopSelectionProvider)

  constructor(app: App, form: CashForm) {
    super(app)
    const cash = app.get(CashClient)
    this.#form = form
    this.#saving = cashRequestSave(app, form.known)
    this.people = new Load(app, async () => {
      const { data } = await cash.getTenantUsers()
      return data && peopleToAsk(data, app.session.getUserId(), this.#gone)
    })
    this.work = new Work(() => {
      const { amount, reason, personId, picked } = this
      return { amount, reason, personId, shopId: picked?.id }
    })
    makeState<this, 'picked'>(this, { people: false, picked: observableRef })
  }

  /** Brings back a request that was being sent when the app ended. */
  start() {
    void this.people.load()
    void this.bringBack()
  }

  async bringBack(): Promise<void> {
    const sent = await this.#saving.bringBack()
    if (!sent) return
    const { requestedFromId: personId, amount, reason = '', shopId: id } = sent
    this.change({ personId, amount: `${amount}`, reason })
    if (id) this.pickShop(this.#shops.shops.find((shop) => shop.id === id) ?? { id, name: '' })
  }

  get saving(): SureSave {
    return this.#saving.saving
  }

  change(fields: Partial<Pick<this, 'amount' | 'reason' | 'personId'>>) {
    Object.assign(this, fields)
    this.error = ''
  }

  pickShop(shop: NamedShop) {
    this.picked = shop
    this.error = ''
  }

  /** The shop that the user has picked, else the one for which the form was opened, else his only one. */
  get shop(): NamedShop | undefined {
    const given = this.#form.shopId?.trim()
    const { shops } = this.#shops
    if (this.picked) return this.picked
    if (given) return { id: given, name: this.#form.shopName ?? '' }
    return shops.length === 1 ? shops[0] : undefined
  }

  get mustPickShop(): boolean {
    return !this.#form.shopId?.trim() && this.#shops.shops.length !== 1
  }

  get personName(): string {
    return this.people.value?.find(({ id }) => id === this.personId)?.name ?? ''
  }

  get rupees(): number | undefined {
    return readTypedRupees(this.amount)
  }

  /** Answers how it has ended; nothing while something is missing. */
  async send() {
    const { personId, shop, rupees: amount } = this
    // A request that may have arrived was complete, and isn't checked again.
    if (!this.saving.locked) {
      this.error = this.missing(amount)
      if (this.error) return undefined
    }
    const request = {
      requestedFromId: personId,
      amount: amount ?? 0,
      reason: this.reason.trim(),
      shopId: shop?.id.trim(),
    }
    const end = await this.#saving.save(async () => request)
    if (end === 'refused' && isPersonGone(this.saving.refusal!)) this.forget(personId)
    return end
  }

  private missing(amount: number | undefined): string {
    const t = this.#bhasha.of(cashTexts)
    if (!this.personId) return t.chooseWhomToAsk
    if (!this.shop) return t.selectShopFirst
    return amount ? '' : this.#bhasha.of(dayReportTexts).validAmount
  }

  private forget(personId: string) {
    this.#gone.add(personId)
    this.personId = ''
    this.people.change((people) => people.filter(({ id }) => id !== personId))
    void this.people.load()
  }
}
