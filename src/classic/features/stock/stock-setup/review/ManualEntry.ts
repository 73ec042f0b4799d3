import { makeAutoObservable } from 'mobx'
import type { MasterBrand } from '#classic/data/stock/brands/searchMasterBrands.ts'
import { masterNameOf } from '#classic/kit/pick/NameMasterPicker.tsx'
import { rupeesToType } from '#core/money/rupees.ts'

interface PickedBrand {
  readonly brandId: string
  readonly variantId: string
}

/** Goods that the register lacks, as somebody adds them. */
export class ManualEntry {
  readonly id = `manual_${crypto.randomUUID()}`
  name = ''
  /** As typed. */
  quantity = ''
  price = ''
  /** From the catalogue, as long as its name stands there. */
  picked: PickedBrand | undefined = undefined

  constructor(from: Partial<Pick<ManualEntry, 'name' | 'quantity' | 'price' | 'picked'>> = {}) {
    Object.assign(this, from)
    makeAutoObservable(this, { id: false }, { autoBind: true })
  }

  get bottles(): number {
    return Number(this.quantity) || 0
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

  /** Another name is another brand. */
  typeName(name: string) {
    this.name = name
    this.picked = undefined
  }

  pick(brand: MasterBrand) {
    const { brandId, variantId, mrp = 0 } = brand
    this.name = masterNameOf(brand)
    this.picked = brandId.trim() ? { brandId: brandId.trim(), variantId: variantId.trim() } : undefined
    if (mrp > 0 && !this.price.trim()) this.price = rupeesToType(mrp)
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
}
