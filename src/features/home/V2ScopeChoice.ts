import type { NamedShop } from './slots.ts'

export interface ScopeSheetProps {
  readonly shops: readonly NamedShop[]
  /** Missing when all are in view. */
  readonly currentShopId?: string | undefined
  readonly allowAll: boolean
  readonly allowAddShop: boolean
  readonly note?: string | undefined
}

export interface V2ScopeChoice {
  /** Missing for all shops. */
  readonly shopId?: string
  readonly addShop?: boolean
}
