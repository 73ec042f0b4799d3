/*
 * Holds what is typed about one supplier, checks it and sends it, on one of two routes that the
 * constructor fixes. A new supplier goes through an `Entry`, which can read the typed values and
 * bring them back; a known one goes through `updateVendor` with a `SureSave` kept here. `saving`
 * and `work` give the form one view of both. `save` checks first, then sends, and after a change
 * compares the record with the request, so that a field still filled there is not reported as
 * emptied.
 */
import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { Entry } from '#core/pending/Entry.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { EmailValidator } from '#core/text/EmailValidator.ts'
import type { Vendor, VendorRequest } from '#data/money/suppliers/Vendor.ts'
import { SUPPLIER_IS_THERE, VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { type NewVendor, notEmptied, requestOf } from '#data/money/suppliers/vendorChanges.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { vendorTexts } from './texts/index.ts'

/**
 * `is_active` is carried over from the supplier in `request` and `city` has no field here, so
 * neither can be typed.
 */
export type VendorField = Exclude<keyof VendorRequest, 'is_active' | 'city'>
type Typed = Readonly<Record<VendorField, string>>
type Errors = Readonly<Partial<Record<VendorField, string>>>

/** A supplier, added or changed. */
export class VendorFormState extends InApp {
  /**
   * Observed by reference, like `errors`: a change shows only when a new object is assigned, never
   * when a property is set in place.
   */
  typed: Typed
  errors: Errors = {}
  readonly work: Work
  /** Of a new one. */
  readonly entry: Entry<NewVendor> | undefined
  /**
   * Replaced by a fresh one when a change was saved only in part, which is why it is observable.
   */
  private changing: SureSave
  readonly #vendors = this.app.get(VendorProvider)
  /** As the form began with him, or has saved him since. */
  #vendor: Vendor | undefined
  /** See `NewVendor`. */
  #isOther = false

  constructor(app: App, vendor: Vendor | undefined) {
    super(app)
    this.#vendor = vendor
    // `typed` has to be filled before the entry and the work are made, as both get functions that
    // read it.
    this.typed = typedOf(vendor && requestOf(vendor))
    this.changing = new SureSave(app)
    this.entry = vendor ? undefined : this.#adding()
    this.work = this.entry?.work ?? new Work(() => this.typed)
    makeState<this, 'changing'>(this, {
      ...{ typed: observableRef, errors: observableRef, changing: observableRef },
      entry: false,
    })
  }

  get saving(): SureSave {
    return this.entry?.saving ?? this.changing
  }

  #adding = () =>
    new Entry(this.app, {
      form: 'older-supplier',
      typed: {
        // `isOther` travels with the texts, so a form brought back still knows that this is
        // another firm. A stored value without it counts as false.
        read: () => ({ ...this.typed, isOther: this.#isOther }),
        bringBack: ({ json: { isOther, ...typed } }) => {
          this.#isOther = isOther === true
          this.typed = typed as Typed
        },
      },
      waits: false,
      day: 'none',
      request: () => ({ ...this.request, isOther: this.#isOther }),
      ...this.#vendors.newVendor,
    })

  change(field: VendorField, text: string) {
    this.typed = { ...this.typed, [field]: text }
    // Touching the phone number after the refusal says that another firm is meant, even if the
    // same number is typed again. Further typing does not take this back.
    if (field === 'phone' && this.saving.refusal?.code === SUPPLIER_IS_THERE) this.#isOther = true
  }

  /** "saved"; "wrong" when a field has to be put right first. */
  async save(): Promise<'saved' | 'wrong' | undefined> {
    // A locked save is not checked again: old errors go and the call passes straight on to
    // sending.
    this.errors = this.saving.locked ? {} : problemsOf(this.app.get(Bhasha).of(vendorTexts), this.typed)
    if (Object.keys(this.errors).length > 0) return 'wrong'
    // Request and supplier are taken before the wait, so the comparison afterwards uses what was
    // sent, even if typing went on meanwhile.
    const request = this.request
    const vendor = this.#vendor
    const end = vendor ? await this.#vendors.updateVendor(this.saving, vendor, request) : await this.entry?.save()
    if (end !== 'saved') return undefined
    return !vendor || this.#hasEmptied(vendor.id, request) ? 'saved' : undefined
  }

  /** What is left out of a change may stay on the record, and nobody may be told that it is gone. */
  #hasEmptied(id: string, request: VendorRequest): boolean {
    // Without a known record there is nothing to compare, and the change counts as saved.
    const record = this.#vendors.of(id).known
    // What a colleague has filled in meanwhile was empty here from the start.
    const before = typedOf(this.#vendor && requestOf(this.#vendor))
    // If the tax number was there at the start, was emptied and is still on the record, it is kept
    // in this list. A contact person who was missing at the start and has been added since drops
    // out.
    const kept = record ? notEmptied(record, request).filter((field) => before[field as VendorField]) : []
    if (!record || kept.length === 0) return true
    // All else is saved: what is changed next is changed from there.
    this.#vendor = record
    // The form takes over the whole record, so the field that would not empty gets its text back
    // and a colleague's additions appear.
    const held = typedOf(requestOf(record))
    const { notEmptied: why } = this.app.get(Bhasha).of(vendorTexts)
    // Set in one action, so no observer sees the new texts with the old errors or the used-up
    // save.
    runInAction(() => {
      this.typed = held
      this.errors = Object.fromEntries(kept.map((field) => [field, why]))
      this.changing = new SureSave(this.app)
    })
    return false
  }

  /**
   * Texts are trimmed, and an empty one becomes undefined: "  " as address is left out, not sent
   * as an empty text. A limit of "5,00,000" becomes 500000. A new supplier is active; a known one
   * keeps what he had.
   */
  private get request(): VendorRequest {
    const { name, payment_terms, credit_limit, ...texts } = this.typed
    const trimmed = Object.entries(texts).map(([field, text]) => [field, text.trim() || undefined])
    return {
      name: name.trim(),
      ...Object.fromEntries(trimmed),
      credit_limit: credit_limit.trim() ? readTypedRupees(credit_limit) : undefined,
      payment_terms: payment_terms || undefined,
      is_active: this.#vendor?.isActive ?? true,
    }
  }
}

/**
 * Missing values become empty texts, which `#hasEmptied` relies on to tell what was blank at the
 * start. A limit of 0 is shown as blank too.
 */
function typedOf(held: Partial<VendorRequest> = {}): Typed {
  return {
    name: held.name ?? '',
    contact_person: held.contact_person ?? '',
    phone: held.phone ?? '',
    email: held.email ?? '',
    address: held.address ?? '',
    tax_id: held.tax_id ?? '',
    credit_limit: held.credit_limit ? `${held.credit_limit}` : '',
    payment_terms: held.payment_terms ?? '',
  }
}

function problemsOf(t: TextsOf<typeof vendorTexts>, { name, phone, email, credit_limit }: Typed): Errors {
  // Negative amounts are let through here so that "-1" gets its own message instead of counting as
  // unreadable.
  const limit = readTypedRupees(credit_limit, { negative: true })
  // Within a field the order decides. An empty phone breaks both phone rules; the list is reversed
  // at the end and `Object.fromEntries` keeps the last of equal keys, so `phoneNeeded` wins. An
  // unreadable limit breaks only its first rule, as undefined < 0 is false.
  const rules: readonly [VendorField, boolean, string][] = [
    ['name', !name.trim(), t.nameNeeded],
    ['phone', !phone.trim(), t.phoneNeeded],
    ['phone', phone.length < 10, t.phoneWrong],
    ['email', email !== '' && !EmailValidator.isValid(email), t.emailWrong],
    ['credit_limit', limit === undefined, t.wrongAmount],
    ['credit_limit', limit! < 0, t.limitNegative],
  ]
  const broken = rules.filter(([, isBroken]) => isBroken).map(([field, , message]) => [field, message] as const)
  // The first rule of a field counts.
  return Object.fromEntries(broken.toReversed())
}
