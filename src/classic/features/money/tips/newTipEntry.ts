import type { App } from '#core/App.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { TypedFields } from '#core/pending/EntryRules.ts'
import type { CreateTipRequest } from '#data/money/tips/TipsService.ts'
import type { TipsState } from '#data/money/tips/TipsState.ts'

export interface TypedTip {
  readonly shopId: string
  readonly amount: string
  readonly addToPool: boolean
}

export const typedTip = ({ shopId = '' }: TipsState): TypedTip => ({ shopId, amount: '', addToPool: true })

/** One tip for the staff of a shop. `typed` reads a `TypedTip`. */
export const newTipEntry = (app: App, tips: TipsState, typed: TypedFields) =>
  new Entry(app, {
    // Without the shop: after a reload another one may be chosen, and what is in doubt must be found all the same.
    form: 'tip',
    typed,
    waits: false,
    day: 'none',
    request: () => {
      const { shopId, amount, addToPool } = typed.read() as unknown as TypedTip
      return { shopId, amount: readTypedRupees(amount) ?? 0, addToPool: addToPool && tips.hasPool }
    },
    // Some versions had the shop in its place.
    older: ['', ...(tips.shopId ? [tips.shopId] : [])].map((place) => ({ name: 'tip', place, typed: typedOf })),
    ...tips.newTip,
  })

const typedOf = ({ shopId, amount, addToPool }: CreateTipRequest) => ({ shopId, amount: `${amount}`, addToPool })
