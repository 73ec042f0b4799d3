import { masterNameOf } from '#classic/kit/pick/NameMasterPicker.tsx'
import { makeState } from '#core/makeState.ts'
import { rupeesToType } from '#core/money/rupees.ts'
import { typedCount } from '#core/text/typedCount.ts'
import type { MasterBrand } from '#data/stock/brands/searchMasterBrands.ts'
import { sizeInName, sizeMl, usualSizeAtEnd } from '#data/stock/stock/bottleSize.ts'

interface PickedBrand {
  readonly brandId: string
  readonly variantId: string
}

type Kept = 'name' | 'quantity' | 'price' | 'size' | 'picked' | 'pickedSize' | 'pickedPrice'

/** Goods that the register lacks, as somebody adds them. */
export class ManualEntry {
  readonly id = `manual_${crypto.randomUUID()}`
  name = ''
  /** As typed. */
  quantity = ''
  price = ''
  /** Typed where nothing else tells it. */
  size = ''
  /** From the catalogue, as long as its name stands there. */
  picked: PickedBrand | undefined = undefined
  pickedSize = ''
  /** Another brand costs something else. What was typed in its place stays. */
  pickedPrice = ''

  constructor(from: Partial<Pick<ManualEntry, Kept>> = {}) {
    Object.assign(this, from)
    makeState(this, { id: false })
  }

  get bottles(): number {
    return typedCount(this.quantity) ?? 0
  }

  get isFilled(): boolean {
    return this.name.trim() !== ''
  }

  get isBlank(): boolean {
    return !this.isFilled && !this.quantity.trim()
  }

  get isSent(): boolean {
    return this.isFilled && this.bottles > 0
  }

  /** Nothing tells its millilitres but what is typed: a "Pint" has another size in each state. `chosen`: for the whole register. */
  needsSize(chosen: string): boolean {
    return sizeMl(this.#known(chosen)) === 0
  }

  sizeOf(chosen: string): string {
    const typed = this.size.trim()
    return (this.needsSize(chosen) && typed.replace(/^\d+$/, '$&ml')) || this.#known(chosen)
  }

  #known = (chosen: string): string => this.pickedSize || sizeInName(this.name) || usualSizeAtEnd(this.name) || chosen

  /** Another name is another brand. */
  typeName(name: string) {
    this.name = name
    this.take(undefined, '', '')
  }

  pick(brand: MasterBrand) {
    const { brandId, variantId, size, mrp = 0 } = brand
    this.name = masterNameOf(brand)
    const picked = brandId.trim() ? { brandId: brandId.trim(), variantId: variantId.trim() } : undefined
    this.take(picked, size.trim(), mrp > 0 ? rupeesToType(mrp) : '')
  }

  setQuantity(bottles: number) {
    this.quantity = String(bottles)
  }

  typeQuantity(text: string) {
    this.quantity = text
  }

  typePrice(text: string) {
    this.price = text
  }

  typeSize(text: string) {
    this.size = text
  }

  private take(picked: PickedBrand | undefined, size: string, price: string) {
    if (!this.price.trim() || this.price === this.pickedPrice) this.price = price
    this.picked = picked
    this.pickedSize = size
    this.pickedPrice = price
  }
}
