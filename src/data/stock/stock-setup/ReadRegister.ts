import { observableRef } from 'mobx'
import { makeState } from '#core/makeState.ts'
import type { ShopGoods, ShopProduct } from './ShopGoods.ts'
import { USUAL_THRESHOLD } from './setupCalls.ts'

interface KeptRegister {
  readonly column: string | undefined
  readonly savedMrps: ReadonlyMap<string, number>
  readonly gone: ReadonlySet<string>
}

/** What all rows of one photographed register share while somebody checks them. */
export class ReadRegister {
  goods: ShopGoods
  /** For which bottles it was read: a label of a range; '' for all. */
  readonly size: string
  /** The server has taken its quantities from this column. */
  readonly firstColumn: string
  /** The one that counts. */
  column: string
  /** How sure the server has to be of a figure. */
  threshold = USUAL_THRESHOLD
  /** Of goods that are new to the shop; undefined when its stock could not be had. */
  readonly newStock: number | undefined
  /** Prices that the books have from this review, by product. */
  savedMrps: ReadonlyMap<string, number> = new Map()

  constructor({ goods, size, column, newStock }: Pick<ReadRegister, 'goods' | 'size' | 'column' | 'newStock'>) {
    this.goods = goods
    this.size = size
    this.newStock = newStock
    this.firstColumn = column
    this.column = column
    makeState(this, {
      size: false,
      firstColumn: false,
      newStock: false,
      goods: observableRef,
      savedMrps: observableRef,
    })
  }

  mrpOf = ({ id, mrp }: ShopProduct): number | undefined => this.savedMrps.get(id) ?? mrp

  /** From an earlier start of the app. */
  bringBack({ column = this.column, savedMrps, gone }: KeptRegister) {
    this.column = column
    this.savedMrps = savedMrps
    this.goods = this.goods.without(gone)
  }

  /** Sent again, it would set back a colleague's. */
  takeMrp(id: string, mrp: number) {
    this.savedMrps = new Map([...this.savedMrps, [id, mrp]])
  }

  /** Somebody has deleted them in the shop: with their ids bottles would be refused. */
  loseGoods(ids: Iterable<string>) {
    this.goods = this.goods.without(ids)
  }
}
