import { makeAutoObservable } from 'mobx'
import type { MaalMel, OcrReviewRow } from '#classic/kit/register/reviewRows.ts'
import { typedCount } from '#core/text/typedCount.ts'
import { isUnread } from '#data/stock/stock/bottleKey.ts'
import type { SmartStockItem } from '#data/stock/stock-setup/SmartStockResult.ts'
import { USUAL_THRESHOLD } from '#data/stock/stock-setup/setupCalls.ts'

/** What was built of a read row and of what the shop knows of its product. */
interface BuiltRow {
  /** The shop's product, or one made from the row. */
  readonly key: string
  readonly item: SmartStockItem
  readonly name: string
  /** The server has made the name, and says which part of it stands out. */
  readonly isServersName: boolean
  readonly size: string
  /** In rupees; 0 when nobody knows it. */
  readonly mrp: number
  /** The shop's books have a price for it. */
  readonly isPriced: boolean
  /** undefined when the shop's stock could not be had. */
  readonly currentStock: number | undefined
  readonly sessionId: string | undefined
  /** The register's column that counts. */
  readonly column: string
}

/** The photo of one side of the bottle. */
class RowLabel {
  isVerified = false
  isBusy = false
  url = ''

  constructor() {
    makeAutoObservable(this)
  }
}

const UNSURE = ['low_confidence', 'ambiguous', 'auto_create']
const NO_FIGURES = { opening: 0, receipt: 0, sale: 0, closing: 0, total: 0 }
const MADE_KEY = /^(auto|pending)_/

/** One product of the opening stock while it is checked. Whatever is said about it stands here, so it outlives a new name. */
export class ReviewProduct {
  readonly item: SmartStockItem
  readonly size: string
  readonly currentStock: number | undefined
  readonly sessionId: string | undefined
  readonly readName: string
  readonly readBold: ReviewProduct['bold']
  readonly readMrp: number
  readonly isPriced: boolean
  readonly isUnsure: boolean
  readonly figures: typeof NO_FIGURES
  key: string
  name: string
  bold: { readonly start: number | undefined; readonly length: number | undefined } | undefined
  mrp: number
  rate: number
  status: string
  officialName: string | undefined
  secondaryName: string | undefined
  /** Under which it was read, once it has a new name. */
  firstKey: string | undefined = undefined
  /** His words about its name or price stand against the register's. */
  isEdited = false
  /** What the register says; undefined for a blank cell. */
  readQuantity: number | undefined
  /** What stands in the field instead; undefined as long as nobody has touched it. */
  typed: string | undefined = undefined
  isRemoved = false
  /** The shop's product was deleted meanwhile: its bottles need a new one. */
  isGone = false
  /** Other lines of the register for the same product. */
  lines: readonly ReviewProduct[] = []
  /** The price that the books have from this review. */
  savedMrp: number | undefined = undefined
  /** How sure the server has to be of a figure. */
  threshold = USUAL_THRESHOLD
  /** A new one that he wants. */
  isChosen = false
  /** How the register's text shall be recognised from now on, when he has changed it. */
  shortcut = ''
  /** The column that the server has read. */
  readonly #column: string
  readonly front = new RowLabel()
  readonly back = new RowLabel()
  /** As the back label says it; 0 when it wasn't read. */
  backMrp = 0
  /** What the front label said: whether the server agrees, and how sure it is. */
  frontCheck: { readonly hasAgreed: boolean; readonly confidence: number } | undefined = undefined
  nameBeforePhoto: string | undefined = undefined

  constructor({ key, item, name, isServersName, size, mrp, currentStock, sessionId, column, ...built }: BuiltRow) {
    const isMissing = item.status === 'missing'
    this.item = item
    this.key = key
    this.name = name
    this.readName = name
    this.readBold = isServersName
      ? { start: item.matchedDisplayNameBoldStart, length: item.matchedDisplayNameBoldLength }
      : undefined
    this.bold = this.readBold
    this.size = size
    this.mrp = mrp
    this.readMrp = mrp
    this.isPriced = built.isPriced
    this.rate = isMissing ? 0 : item.rate
    this.currentStock = currentStock
    this.sessionId = sessionId
    this.status = item.status
    this.officialName = item.officialBrandName
    this.secondaryName = secondaryNameOf(item)
    this.isUnsure = !isMissing && (item.needsReview || UNSURE.includes(item.status))
    const { opening, receipt, sale, closingStock: closing, total } = item
    this.figures = isMissing ? NO_FIGURES : { opening, receipt, sale, closing, total }
    this.#column = column
    this.readQuantity = this.#countIn(column)
    const fixed = {
      item: false,
      size: false,
      currentStock: false,
      sessionId: false,
      readName: false,
      readMrp: false,
      isPriced: false,
      isUnsure: false,
      readBold: false,
    }
    makeAutoObservable(this, { ...fixed, figures: false, front: false, back: false })
  }

  /** Somebody has to look at it. */
  get needsReview(): boolean {
    return this.isUnsure || this.otherLines.length > 0
  }

  /** What the quantity's field shows. */
  get quantityText(): string {
    return this.typed ?? `${this.readQuantity ?? ''}`
  }

  /** undefined: nobody has counted it, and its shelf stays as it is. */
  get quantity(): number | undefined {
    return this.typed === undefined ? this.readQuantity : typedCount(this.typed)
  }

  /** With bottles that aren't saved: only this row is. */
  get otherLines(): readonly ReviewProduct[] {
    return this.lines.filter(({ quantity = 0 }) => quantity > 0)
  }

  /** A price that was put right, of a product that the shop has: another call than that for the bottles changes it. */
  get newMrp(): number | undefined {
    const isOther = this.mrp > 0 && this.mrp !== (this.savedMrp ?? this.readMrp)
    return isOther && !this.isRemoved && this.isOwn ? this.mrp : undefined
  }

  get hasOtherName(): boolean {
    return this.name.trim() !== this.readName.trim()
  }

  /** It goes out as the shop's product. */
  get isOwn(): boolean {
    return !this.isNew && !this.hasOtherName
  }

  /** The shop has no such product yet. */
  get isNew(): boolean {
    return this.isGone || MADE_KEY.test(this.key) || this.status === 'auto_create' || this.item.autoCreated
  }

  get isNameless(): boolean {
    return isUnread(this.name)
  }

  /** Neither figures nor anything to look at. */
  get isEmpty(): boolean {
    const { opening, receipt, sale, closing } = this.figures
    const isPlain = !this.needsReview && this.item.warnings.length === 0 && !this.isNew
    return isPlain && this.status !== 'missing' && !this.quantity && !opening && !receipt && !sale && !closing
  }

  /** Its bottles go into the books. Whoever types 0 for a row that is else as it was read leaves it out. */
  get isSent(): boolean {
    if (this.isRemoved || this.quantity === undefined) return false
    return this.quantity > 0 || this.typed === undefined || (this.isEdited && !this.isOwn)
  }

  get mel(): MaalMel {
    if (this.item.masterVariantId) return 'catalogSeMila'
    return this.isGone || MADE_KEY.test(this.key) ? 'soochiMeNahi' : 'dukaanMeHai'
  }

  /** As the register's view shows it. */
  get registerRow(): OcrReviewRow {
    const { item } = this
    return {
      id: this.key,
      name: this.name.trim() || item.brandName,
      sizeText: this.size,
      sizeMl: item.sizeMl,
      quantity: this.quantity,
      rate: item.masterMrp,
      dekho: this.needsReview || this.isDoubtful,
      mel: this.mel,
      officialName: this.officialName,
      blank: !this.name.trim() && !item.brandName.trim(),
    }
  }

  /** A figure is so unclear that somebody has to look. */
  get isDoubtful(): boolean {
    const { votingDisagreement, fieldConfidence } = this.item
    return votingDisagreement || Object.values(fieldConfidence).some((confidence) => confidence < this.threshold)
  }

  goesOnIn(lines: readonly ReviewProduct[]) {
    this.lines = lines
  }

  /** An emptied field says that nobody has counted. */
  type(text: string) {
    this.typed = text || this.readQuantity !== undefined ? text : undefined
  }

  /** Takes the register's figures from another column; what was typed stays. */
  readColumn(column: string) {
    for (const line of this.lines) line.readColumn(column)
    // The product may go on in another line: a 0 here would empty its shelf, and a blank cell hide that it is sold out.
    const figures = [this.#countIn(column), ...this.lines.map(({ quantity }) => quantity)]
    this.readQuantity = figures.find(Boolean) ?? figures.find((figure) => figure === 0)
  }

  /** A 0 stands in blank cells, too: it counts only where the rest of the line comes to it. */
  #countIn(column: string): number | undefined {
    const { opening, receipt, sale, closing } = this.figures
    if (this.item.status === 'missing') return undefined
    const figure = (column === this.#column && this.item.quantity) || figureIn(this.item, column)
    const isSoldOut = column === 'closing' && opening + receipt > 0 && opening + receipt === sale
    const wasEmpty = column === 'opening' && closing > 0 && closing + sale === receipt
    return figure > 0 || isSoldOut || wasEmpty ? figure : undefined
  }

  /** The books have it: sent again, it would set back a colleague's. */
  takeMrp(mrp: number) {
    this.savedMrp = mrp
  }

  /** Somebody has deleted the shop's product: with its id these bottles would be refused. */
  loseProduct() {
    const hasBottles = this.isSent
    this.isGone = true
    this.choose(hasBottles)
  }

  /** `madeAt` tells its new key from others. */
  edit({ name, mrp, quantity }: RowEdit, madeAt: Date) {
    // Blanks around it make no other product.
    if (name.trim() === this.readName.trim()) this.takeBackName()
    else if (name.trim() !== this.name.trim()) this.rename(name.trim(), madeAt)
    if (mrp > 0 && Math.abs(mrp - this.mrp) > 0.5) this.isEdited = true
    this.mrp = mrp
    if (mrp > 0) this.rate = mrp
    if (quantity !== this.quantityText) this.type(quantity)
  }

  /** It becomes another product, which the shop may not have yet. */
  rename(name: string, madeAt: Date) {
    this.isEdited = true
    this.firstKey ??= this.key
    this.key = `auto_${madeAt.getTime()}_${this.item.rowNumber}`
    this.status = 'auto_create'
    this.bold = undefined
    this.name = name
    this.officialName = name
    this.secondaryName = undefined
    // He has named it himself: that is his yes.
    this.isChosen = true
  }

  /** With its old name it is the shop's own product again: as a new one it would stand there twice. */
  private takeBackName() {
    const { item, firstKey } = this
    this.name = this.readName
    this.bold = this.readBold
    if (firstKey === undefined) return
    this.key = firstKey
    this.firstKey = undefined
    this.status = item.status
    this.officialName = item.officialBrandName
    this.secondaryName = secondaryNameOf(item)
    this.isEdited = Math.abs(this.mrp - this.readMrp) > 0.5
  }

  remove(isRemoved: boolean) {
    this.isRemoved = isRemoved
  }

  /** The register's own text needs none. */
  setShortcut(text: string) {
    this.shortcut = text === this.item.brandName.trim() ? '' : text
  }

  /** New goods in the register's view. */
  choose(isChosen: boolean) {
    this.isChosen = isChosen
    this.isRemoved = !isChosen
  }

  /** As its label says it. */
  nameByPhoto(name: string) {
    this.nameBeforePhoto = this.name
    this.name = name
    this.bold = undefined
    if (name.toLowerCase() === this.readName.trim().toLowerCase()) this.takeBackName()
  }

  /** The name from before the photo. */
  undoPhoto() {
    this.name = this.nameBeforePhoto ?? this.name
    if (this.name === this.readName) this.takeBackName()
    this.nameBeforePhoto = undefined
    this.frontCheck = undefined
    this.front.isVerified = false
    this.front.url = ''
  }
}

export interface RowEdit {
  readonly name: string
  readonly mrp: number
  /** As typed. */
  readonly quantity: string
}

/** What stands in one column of the register; 0 for a blank cell. */
export const figureIn = ({ opening, closingStock, total }: SmartStockItem, column: string): number =>
  column === 'opening' ? opening : column === 'closing' ? closingStock : total || opening

const isFilled = (text: string | undefined): text is string => Boolean(text?.trim())

/** Another name under which the same bottle is known. */
function secondaryNameOf(item: SmartStockItem): string | undefined {
  const { matchedDisplayName, officialBrandName, matchedBrandName, brandName } = item
  const first = [matchedDisplayName, officialBrandName, matchedBrandName, brandName].find(isFilled) ?? ''
  return [item.matchedExciseDisplayName, item.matchedExciseBrandName, item.matchedFullName].find(
    (name) => isFilled(name) && name.trim() !== first.trim(),
  )
}
