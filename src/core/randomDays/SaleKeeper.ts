import { expect } from 'vitest'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import type { Stocked } from '#backend/stock/demoGoods.ts'
import type { Handset } from './Handset.ts'
import { PaperRegister, saleText } from './PaperRegister.ts'
import { ShelfWatch } from './ShelfWatch.ts'

interface BookedSale {
  readonly pages: readonly string[]
  /** "2026-01-15, 1: 3, ₹1240" */
  readonly text: string
  isRejected?: true
}

/** Whoever photographs his sale register, and wants each page in the books once. */
export class SaleKeeper {
  readonly phone: Handset
  readonly shopId: string
  readonly shelves: ShelfWatch
  readonly register: PaperRegister
  /** Of which he was told that they are booked. */
  readonly sales: BookedSale[] = []
  readonly #books: DailySales
  readonly #known: number
  readonly #nights = ['04:30', '00:10']

  constructor(goods: readonly Stocked[], phone: Handset) {
    const { world } = phone
    this.phone = phone
    this.shopId = world.get(Shops).all[0]!.id
    this.shelves = new ShelfWatch(world)
    this.shelves.others((shelves) => shelves.fill(this.shopId, goods))
    this.register = new PaperRegister(world, goods)
    this.#books = world.get(DailySales)
    this.#known = this.#books.all.length
  }

  restart = (isWarned: boolean) => this.phone.restart(isWarned)

  deliver(good: number, bottles: number) {
    const { product } = this.register.goods[good % this.register.goods.length]!
    this.shelves.others((shelves) => shelves.move(this.shopId, product.id, bottles))
  }

  /** Somebody enters what the supplier has brought that day. */
  enterDelivery(which: number) {
    const page = this.register.pages[which % this.register.pages.length]
    if (!page || this.register.entered.has(page)) return
    for (const { product } of this.register.goods) {
      const came = this.register.cameOn([page], product.id)
      if (came > 0) this.shelves.others((shelves) => shelves.move(this.shopId, product.id, came))
    }
    this.register.entered.add(page)
  }

  async night() {
    const time = this.#nights.pop()
    if (time) await this.phone.sleepUntil(time)
  }

  /** The manager sends a sheet back. */
  reject(which: number) {
    const standing = this.sales.filter(({ isRejected }) => !isRejected)
    const sale = standing[which % standing.length]
    const sheet = this.#standing.find((sheet) => textOf(sheet) === sale?.text)
    if (!sale || !sheet) return
    this.#books.replace(sheet, { status: 'rejected' })
    sale.isRejected = true
  }

  booked(day: string, pages: readonly string[]) {
    this.sales.push({ pages, text: `${day}, ${this.register.saleOf(pages)}` })
  }

  stands = (page: string): boolean => this.sales.some(({ pages, isRejected }) => !isRejected && pages.includes(page))

  /** Sent back, and not photographed anew. */
  get toComeAgain(): readonly string[] {
    return this.sales.flatMap(({ pages }) => pages).filter((page) => !this.stands(page))
  }

  /** So many bottles of it are on these pages. */
  soldOn = (pages: readonly string[], productId: string | undefined): number =>
    this.register.rowsOf(pages).reduce((sum, { product, bottles }) => sum + (product.id === productId ? bottles : 0), 0)

  hasEnough = (pages: readonly string[]): boolean =>
    this.register
      .rowsOf(pages)
      .every(({ product }) => this.soldOn(pages, product.id) <= this.shelves.bottles(this.shopId, product.id)!)

  /**
   * Whether all bottles are there that a reading has as sold, also those of a delivery that nobody has entered. undefined:
   * others have moved some since, and nobody could say.
   */
  areThere(reading: string): boolean | undefined {
    const { register } = this
    const pages = register.readFrom.get(reading)!
    const verdicts = register.goods.map(({ product: { id } }) => {
      const [sold, now] = [this.soldOn(pages, id), this.shelves.bottles(this.shopId, id)!]
      const [{ there, missing }, open] = [register.stockThen.get(reading)!.get(id)!, register.cameOn(pages, id, true)]
      if (sold <= Math.max(0, now)) return true
      const isClear = now - there === missing - open && (open === 0 || open === missing)
      return isClear ? sold <= now + open : undefined
    })
    return verdicts.includes(false) ? false : verdicts.includes(undefined) ? undefined : true
  }

  /** What he was told is in the books, and nothing else. */
  compare() {
    const told = this.sales.filter(({ isRejected }) => !isRejected).map(({ text }) => text)
    expect(this.#standing.map(textOf).toSorted()).toEqual(told.toSorted())
  }

  get #standing() {
    return this.#books.all.slice(this.#known).filter(({ status }) => status === 'pending')
  }
}

const textOf = ({ day, lines, amount }: DailySales['all'][number]) => `${day}, ${saleText(lines, amount)}`
