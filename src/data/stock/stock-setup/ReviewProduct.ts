import { action, computed, computedStruct, makeObservable, observableRef } from 'mobx'
import { typedCount } from '#core/text/typedCount.ts'
import type { LabelFace } from '#data/stock/products/verifyProduct.ts'
import { isUnread } from '#data/stock/stock/bottleKey.ts'
import { sizeInName, usualSizeAtEnd } from '#data/stock/stock/bottleSize.ts'
import { type PricesOut, pricesOut } from './pricesOut.ts'
import type { ReadRegister } from './ReadRegister.ts'
import type { ShopProduct } from './ShopGoods.ts'
import type { SmartStockItem } from './SmartStockResult.ts'

/** Where a row's goods were found: in the catalog, in the shop's own list, or in neither. */
export type MaalMel = 'catalogSeMila' | 'dukaanMeHai' | 'soochiMeNahi'

/** What was read of a product; it never changes. */
export interface ReadRow {
  /** The shop's product, or one made from the row. */
  readonly key: string
  /** As which the reading has found it in the shop. */
  readonly foundId: string | undefined
  readonly item: SmartStockItem
  /** Other lines of the register for the same product. */
  readonly lines: readonly SmartStockItem[]
  readonly name: string
  readonly size: string
  readonly sessionId: string | undefined
}

/** What somebody has said of a row, himself or by a photo of its bottle. Each part is missing until he does. */
export interface SaidOfRow {
  readonly name?: string
  readonly mrp?: number
  /** For which of the shop's products; '' for one that is new. Missing in older drafts. */
  readonly mrpOf?: string
  /** As typed; '' when nobody has counted. */
  readonly quantity?: string
  /** true: he wants it. false: it stays out. */
  readonly isIn?: boolean
  /** How the register's text shall be recognised from now on. */
  readonly shortcut?: string
  /** Address of the label's photo, '' without one. */
  readonly front?: string
  readonly back?: string
  /** What the labels say. */
  readonly frontCheck?: { readonly hasAgreed: boolean; readonly confidence: number }
  readonly backMrp?: number
  readonly nameBeforePhoto?: string
}

/** Only what was typed. */
export interface SetupRowEdit {
  readonly name?: string
  readonly mrp?: number
  readonly quantity?: string
}

const UNSURE = ['low_confidence', 'ambiguous', 'auto_create']
const NO_FIGURES = { opening: 0, receipt: 0, sale: 0, closing: 0, total: 0 }

/** One product of the opening stock while it is checked: what was read, what was said, and what follows from both. */
export class ReviewProduct {
  readonly register: ReadRegister
  readonly read: ReadRow
  readonly figures: typeof NO_FIGURES
  said: SaidOfRow
  /** Sides of the bottle whose photo is on its way. */
  busy: readonly LabelFace[] = []

  constructor(register: ReadRegister, read: ReadRow, said: SaidOfRow = {}) {
    this.register = register
    this.read = read
    this.said = said
    const { opening, receipt, sale, total, closingStock: closing } = read.item
    this.figures = isMissing(read.item) ? NO_FIGURES : { opening, receipt, sale, closing, total }
    makeObservable(this, {
      ...{ said: observableRef, busy: observableRef, say: action, edit: action, setBusy: action },
      // What the lists ask of every row: a keystroke in one of thousands asks no other one anew.
      ...{ name: computed, isRenamed: computed, product: computed, prices: computedStruct, quantity: computed },
      ...{ isSent: computed, isOut: computed, isChosen: computed, mel: computed, needsReview: computed },
    })
  }

  get key(): string {
    return this.read.key
  }

  get item(): SmartStockItem {
    return this.read.item
  }

  get name(): string {
    return this.said.name ?? this.read.name
  }

  get hasOtherName(): boolean {
    return this.name.trim() !== this.read.name.trim()
  }

  /** By hand, not by its label. */
  get isRenamed(): boolean {
    return (this.said.nameBeforePhoto ?? this.name).trim() !== this.read.name.trim()
  }

  get isNameless(): boolean {
    return isUnread(this.name)
  }

  /** Which part of the server's own name stands out. */
  get bold() {
    const { matchedDisplayName, matchedDisplayNameBoldStart, matchedDisplayNameBoldLength } = this.item
    const isServers = !this.hasOtherName && matchedDisplayName?.trim()
    return isServers ? { start: matchedDisplayNameBoldStart, length: matchedDisplayNameBoldLength } : undefined
  }

  get officialName(): string | undefined {
    return this.hasOtherName ? this.name : this.item.officialBrandName
  }

  /** Under which the same bottle is known, too. */
  get secondaryName(): string | undefined {
    return this.hasOtherName ? undefined : secondaryNameOf(this.item)
  }

  /** As its card shows it. Whoever renames a row may mean another bottle of the brand. */
  get shownSize(): string {
    return (this.hasOtherName && (sizeInName(this.name) || usualSizeAtEnd(this.name))) || this.read.size
  }

  get size(): string {
    return this.shownSize || this.register.size
  }

  /** What the shop has of it already, whoever has named it: the reading, he or a label. */
  get product(): ShopProduct | undefined {
    const { goods } = this.register
    const { foundId = '' } = this.read
    const own = goods.gone.has(foundId) ? undefined : goods.get(foundId)
    return own && !this.hasOtherName ? own : goods.find(this, own)
  }

  /** It goes out as the product that the reading has found. */
  get isOwn(): boolean {
    return this.product !== undefined && this.product.id === this.read.foundId
  }

  get currentStock(): number | undefined {
    return this.product ? this.product.currentStock : this.register.newStock
  }

  /** In rupees; 0 when nobody knows it. */
  get mrp(): number {
    return this.#typedMrp ?? this.#readMrp
  }

  /** For a draft: a later reading may no longer know a deleted product, nor its price. */
  get keptMrp(): number | undefined {
    const isGone = this.register.goods.gone.has(this.read.foundId ?? '')
    return this.said.mrp ?? (isGone && !this.hasOtherName && this.mrp > 0 ? this.mrp : undefined)
  }

  get prices(): PricesOut {
    const { product, mrp: shown } = this
    const books = product && this.register.mrpOf(product)
    return pricesOut({ isKnown: product !== undefined, books, typed: this.#typedMrp, shown })
  }

  /** What the quantity's field shows. */
  get quantityText(): string {
    return this.said.quantity ?? `${this.readQuantity ?? ''}`
  }

  /** undefined: nobody has counted it, and its shelf stays as it is. */
  get quantity(): number | undefined {
    return this.said.quantity === undefined ? this.readQuantity : typedCount(this.said.quantity)
  }

  /** In the column that counts. */
  get readQuantity(): number | undefined {
    // The product may go on in another line: a 0 here would empty its shelf, and a blank cell hide that it is sold out.
    const figures = [this.item, ...this.read.lines].map((line) => countIn(line, this.register))
    return figures.find(Boolean) ?? figures.find((figure) => figure === 0)
  }

  /** With bottles that aren't saved: only this row is. */
  get otherLines(): readonly OtherLine[] {
    return this.read.lines.flatMap((item) => {
      const quantity = countIn(item, this.register)
      return quantity ? { item, quantity } : []
    })
  }

  /** His words about its name or price stand against the register's. */
  get isEdited(): boolean {
    return this.isRenamed || this.#isRepriced
  }

  get isOut(): boolean {
    return this.said.isIn === false
  }

  /** New goods that he wants. Who names them himself has said so. */
  get isChosen(): boolean {
    return this.said.isIn ?? this.hasOtherName
  }

  /** Its bottles go into the books. Whoever types 0 for a row that is else as it was read leaves it out. */
  get isSent(): boolean {
    const { quantity } = this
    if (this.isOut || quantity === undefined) return false
    return quantity > 0 || this.said.quantity === undefined || this.hasOtherName || this.#isRepriced
  }

  get mel(): MaalMel {
    const { productId, masterVariantId } = this.item
    // What was found was found for the name that was read.
    if (masterVariantId && !this.hasOtherName) return 'catalogSeMila'
    const isListed = this.hasOtherName ? this.product : productId && !this.register.goods.gone.has(productId)
    return isListed ? 'dukaanMeHai' : 'soochiMeNahi'
  }

  /** The register lacks it. */
  get isMissing(): boolean {
    return isMissing(this.item) && !this.isRenamed
  }

  /** Somebody has to look at it. */
  get needsReview(): boolean {
    const { item } = this
    const isUnsure = !isMissing(item) && (item.needsReview || UNSURE.includes(item.status))
    return isUnsure || this.otherLines.length > 0
  }

  /** A figure is so unclear that somebody has to look. */
  get isDoubtful(): boolean {
    const { votingDisagreement, fieldConfidence } = this.item
    return (
      votingDisagreement || Object.values(fieldConfidence).some((confidence) => confidence < this.register.threshold)
    )
  }

  /** Neither figures nor anything to look at. */
  get isEmpty(): boolean {
    const { opening, receipt, sale, closing } = this.figures
    const isPlain = !this.needsReview && this.item.warnings.length === 0 && this.isOwn
    return isPlain && !this.isMissing && !this.quantity && !opening && !receipt && !sale && !closing
  }

  say(more: SaidOfRow) {
    this.said = { ...this.said, ...more }
  }

  edit(edit: SetupRowEdit) {
    this.said = this.#after(edit)
  }

  /** As it would be. */
  edited(edit: SetupRowEdit): ReviewProduct {
    return new ReviewProduct(this.register, this.read, this.#after(edit))
  }

  /** Where nothing was read, an emptied field is one that nobody has touched. */
  type(quantity: string) {
    this.say({ quantity: quantity || this.readQuantity !== undefined ? quantity : undefined })
  }

  /** The register's own text needs none. */
  setShortcut(text: string) {
    this.say({ shortcut: text === this.item.brandName.trim() ? undefined : text || undefined })
  }

  /** As its label says it. */
  nameByPhoto(name: string) {
    const isRead = name.toLowerCase() === this.read.name.trim().toLowerCase()
    this.say({ name: isRead ? undefined : name, nameBeforePhoto: this.name })
  }

  /** The name from before the photo. */
  undoPhoto() {
    const { nameBeforePhoto = this.name } = this.said
    const nothing = { nameBeforePhoto: undefined, frontCheck: undefined, front: undefined }
    this.say({ ...nothing, name: this.#other(nameBeforePhoto) })
  }

  setBusy(face: LabelFace, isBusy: boolean) {
    this.busy = isBusy ? [...this.busy, face] : this.busy.filter((one) => one !== face)
  }

  /** Without what somebody has typed. */
  get #readMrp(): number {
    return this.#priceOf((product) => this.register.mrpOf(product))
  }

  #priceOf(mrpOf: (product: ShopProduct) => number | undefined): number {
    const { item, foundId } = this.read
    // A deleted product is new goods by now, for the price that it had.
    const product = this.product ?? (this.hasOtherName ? undefined : this.register.goods.get(foundId ?? ''))
    return (product && mrpOf(product)) || (isMissing(item) ? 0 : item.rate)
  }

  /** Typed for one bottle, it isn't the price of another one that has its own. The back label is this bottle's, whatever it is called. */
  get #typedMrp(): number | undefined {
    const { mrp, mrpOf, backMrp } = this.said
    const { product } = this
    const isIts = mrpOf === undefined || mrpOf === (product?.id ?? '') || mrp === backMrp
    return isIts || !product || this.register.mrpOf(product) === 0 ? mrp || undefined : undefined
  }

  /** By hand. Nobody minds half a rupee. */
  get #isRepriced(): boolean {
    const typed = this.#typedMrp
    return typed !== undefined && typed !== this.said.backMrp && Math.abs(typed - this.#priceOf(({ mrp }) => mrp)) > 0.5
  }

  #after({ name, mrp, quantity }: SetupRowEdit): SaidOfRow {
    const isNamed = name !== undefined && name.trim() !== this.name.trim()
    const isCounted = quantity !== undefined && quantity !== this.quantityText
    const said = {
      ...this.said,
      ...(isNamed && { name: this.#other(name), nameBeforePhoto: undefined }),
      ...(isCounted && { quantity }),
    }
    if (mrp === undefined) return said
    const { product, mrp: shown } = new ReviewProduct(this.register, this.read, said)
    // The server learns from corrections, and what stands there is none.
    return mrp === shown ? said : { ...said, mrp, mrpOf: product?.id ?? '' }
  }

  /** Blanks around it make no other name. */
  #other(name: string): string | undefined {
    return name.trim() === this.read.name.trim() ? undefined : name.trim()
  }
}

interface OtherLine {
  readonly item: SmartStockItem
  readonly quantity: number
}

const isMissing = ({ status }: SmartStockItem): boolean => status === 'missing'

/** What stands in one column of the register; 0 for a blank cell. */
export const figureIn = ({ opening, closingStock, total }: SmartStockItem, column: string): number =>
  column === 'opening' ? opening : column === 'closing' ? closingStock : total || opening

/** A 0 stands in blank cells, too: it counts only where the rest of the line comes to it. */
export function countIn(
  item: SmartStockItem,
  { column, firstColumn }: Pick<ReadRegister, 'column' | 'firstColumn'>,
): number | undefined {
  const { opening, receipt, sale, closingStock: closing } = item
  if (isMissing(item)) return undefined
  const figure = (column === firstColumn && item.quantity) || figureIn(item, column)
  const isSoldOut = column === 'closing' && opening + receipt > 0 && opening + receipt === sale
  const wasEmpty = column === 'opening' && closing > 0 && closing + sale === receipt
  return figure > 0 || isSoldOut || wasEmpty ? figure : undefined
}

const isFilled = (text: string | undefined): text is string => Boolean(text?.trim())

function secondaryNameOf(item: SmartStockItem): string | undefined {
  const { matchedDisplayName, officialBrandName, matchedBrandName, brandName } = item
  const first = [matchedDisplayName, officialBrandName, matchedBrandName, brandName].find(isFilled) ?? ''
  return [item.matchedExciseDisplayName, item.matchedExciseBrandName, item.matchedFullName].find(
    (name) => isFilled(name) && name.trim() !== first.trim(),
  )
}
