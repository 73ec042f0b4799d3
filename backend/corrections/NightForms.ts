import { demoId } from '../demo.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'

export interface NightForm {
  readonly id: string
  readonly shopId: string
  /** In rupees, as they were written down at closing time. */
  readonly figures: Readonly<Record<string, number>>
  readonly expenses: readonly { readonly itemId: string; readonly entryId: string; readonly amount: number }[]
}

/** Of the first shop; whatever day it is, it was the last one. */
export const LAST_NIGHT = demoId('last night')

/** What the shops have written down about their nights. */
export class NightForms {
  readonly all: NightForm[]

  constructor(world: World) {
    const tea = { itemId: demoId('tea of the night'), entryId: 'c'.repeat(64), amount: 300 }
    const figures = { cash_total: 41_250, upi_total: 18_400, expense_total: tea.amount }
    this.all = [{ id: LAST_NIGHT, shopId: world.get(Shops).all[0]!.id, figures, expenses: [tea] }]
  }
  /** The newest of that shop's day. */
  latest = (shopId: string, _day: string): NightForm | undefined => this.all.findLast((form) => form.shopId === shopId)
}
