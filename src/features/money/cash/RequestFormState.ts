import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { typedIn } from '#core/pending/typedIn.ts'
import { CashClient, type NewCashRequest } from '#data/money/cash/CashClient.ts'
import { cashRequestBooking } from '#data/money/cash/cashRequestBooking.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { isPersonGone } from './cashActionErrorText.ts'
import { peopleToAsk } from './peopleToAsk.ts'
import type { CashShop } from './screens.ts'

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
  readonly entry: Entry<NewCashRequest>
  private picked: NamedShop | undefined = undefined
  /** People of whom the server has said that they are gone. */
  readonly #gone = new Set<string>()
  readonly #form: CashShop
  readonly #bhasha = this.app.get(Bhasha)
  readonly #shops = this.app.get(ShopSelectionProvider)

  constructor(app: App, form: CashShop) {
    super(app)
    const cash = app.get(CashClient)
    this.#form = form
    this.people = new Load(app, async () => {
      const { data } = await cash.getTenantUsers()
      return data && peopleToAsk(data, app.session.getUserId(), this.#gone)
    })
    const fields = typedIn(this, 'amount', 'reason', 'personId')
    this.entry = new Entry(app, {
      // Without the shop: after a reload another one may be chosen, and what is in doubt must be found all the same.
      form: 'cash-request',
      typed: {
        read: () => ({ ...fields.read(), shopId: this.picked?.id }),
        bringBack: (typed, ...rest) => {
          const id = typed.text('shopId')
          this.picked = id ? (this.#shops.shops.find((shop) => shop.id === id) ?? { id, name: '' }) : undefined
          fields.bringBack(typed, ...rest)
        },
      },
      waits: false,
      day: 'none',
      request: () => ({
        requestedFromId: this.personId,
        amount: this.rupees ?? 0,
        reason: this.reason.trim(),
        shopId: this.shop?.id.trim(),
      }),
      older: [{ name: 'cash-request', place: '', typed: typedOf }],
      ...cashRequestBooking(app),
    })
    makeState<this, 'picked'>(this, { people: false, picked: observableRef, entry: false })
  }

  get saving(): SureSave {
    return this.entry.saving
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
    const { personId } = this
    // A request that may have arrived was complete, and isn't checked again.
    if (!this.saving.locked) {
      this.error = this.missing
      if (this.error) return undefined
    }
    const end = await this.entry.save()
    if (end === 'refused' && this.saving.refusal && isPersonGone(this.saving.refusal)) this.forget(personId)
    return end
  }

  private get missing(): string {
    const t = this.#bhasha.of(cashTexts)
    if (!this.personId) return t.chooseWhomToAsk
    if (!this.shop) return t.selectShopFirst
    return this.rupees ? '' : this.#bhasha.of(dayReportTexts).validAmount
  }

  private forget(personId: string) {
    this.#gone.add(personId)
    this.personId = ''
    this.people.change((people) => people.filter(({ id }) => id !== personId))
    void this.people.load()
  }
}

const typedOf = ({ requestedFromId: personId, amount, reason = '', shopId }: NewCashRequest) => ({
  ...{ amount: `${amount}`, reason, personId, shopId },
})
