import { computed, observableRef } from 'mobx'
import { makeState } from '#core/makeState.ts'
import { rupeesToType } from '#core/money/rupees.ts'
import { typedRupees } from '#core/money/typedAmount.ts'
import { typedCount } from '#core/text/typedCount.ts'
import { type MasterBrand, masterNameOf } from '#data/stock/brands/searchMasterBrands.ts'
import { sizeInName, sizeMl, usualSizeAtEnd } from '#data/stock/stock/bottleSize.ts'
import { type PricesOut, pricesOut } from './pricesOut.ts'
import type { ReadRegister } from './ReadRegister.ts'
import type { ShopProduct } from './ShopGoods.ts'

/** From the catalogue. */
interface PickedBrand {
  readonly brandId: string
  readonly variantId: string
  readonly size: string
  /** As the field shows it. */
  readonly price: string
}

/** All as typed. */
export interface SaidOfGoods {
  readonly name: string
  readonly quantity: string
  /** Where nothing else tells it. */
  readonly size: string
  /** Missing as long as he leaves it to the catalogue. */
  readonly price?: string
  /** For which of the shop's products he has typed it, '' for new ones; missing when the goods had no name yet. */
  readonly priceOf?: string
  /** As long as its name stands there. */
  readonly picked?: PickedBrand
}

/** Goods that the register lacks, as somebody adds them. */
export class ManualEntry {
  readonly id = `manual_${crypto.randomUUID()}`
  readonly register: ReadRegister
  said: SaidOfGoods

  constructor(register: ReadRegister, said: SaidOfGoods = { name: '', quantity: '', size: '' }) {
    this.register = register
    this.said = said
    makeState(this, { id: false, register: false, said: observableRef, product: computed })
  }

  get name(): string {
    return this.said.name
  }

  get quantity(): number {
    return typedCount(this.said.quantity) ?? 0
  }

  get isFilled(): boolean {
    return this.name.trim() !== ''
  }

  get isBlank(): boolean {
    return !this.isFilled && !this.said.quantity.trim()
  }

  get isSent(): boolean {
    return this.isFilled && this.quantity > 0
  }

  /** Nothing tells its millilitres but what is typed: a "Pint" has another size in each state. */
  get needsSize(): boolean {
    return sizeMl(this.#knownSize) === 0
  }

  get size(): string {
    return (this.needsSize && this.said.size.trim().replace(/^\d+$/, '$&ml')) || this.#knownSize
  }

  /** What the shop has of it already: the catalogue may call the shop's bottle otherwise. */
  get product(): ShopProduct | undefined {
    const { goods } = this.register
    return goods.ofVariant(this.said.picked?.variantId ?? '') ?? goods.find({ name: this.name, size: this.size })
  }

  /** What the field shows. The shop's own goods cost what they cost, whatever the catalogue says. */
  get price(): string {
    const books = this.#booksMrp
    return this.#typedPrice ?? (books ? rupeesToType(books) : (this.said.picked?.price ?? ''))
  }

  get prices(): PricesOut {
    const isKnown = this.product !== undefined
    const typed = typedRupees(this.#typedPrice ?? '')
    return pricesOut({ isKnown, books: this.#booksMrp, typed, shown: typedRupees(this.price) ?? 0 })
  }

  say(more: Partial<SaidOfGoods>) {
    this.said = { ...this.said, ...more }
  }

  /** Another name is another brand. */
  typeName(name: string) {
    this.say({ name, picked: undefined })
  }

  pick(brand: MasterBrand) {
    const { brandId, variantId, size, mrp = 0 } = brand
    const price = mrp > 0 ? rupeesToType(mrp) : ''
    const picked = { brandId: brandId.trim(), variantId: variantId.trim(), size: size.trim(), price }
    this.say({ name: masterNameOf(brand), picked, price: this.#typedPrice?.trim() ? this.said.price : undefined })
  }

  typePrice(price: string) {
    this.say({ price, priceOf: this.isFilled ? (this.product?.id ?? '') : undefined })
  }

  get #booksMrp(): number | undefined {
    return this.product && this.register.mrpOf(this.product)
  }

  get #knownSize(): string {
    return this.said.picked?.size || sizeInName(this.name) || usualSizeAtEnd(this.name) || this.register.size
  }

  /** Typed for one bottle, it isn't the price of another one that has its own. */
  get #typedPrice(): string | undefined {
    const { product } = this
    const { price, priceOf } = this.said
    const isIts = priceOf === undefined || priceOf === (product?.id ?? '')
    return isIts || !product || this.#booksMrp === 0 ? price : undefined
  }
}
