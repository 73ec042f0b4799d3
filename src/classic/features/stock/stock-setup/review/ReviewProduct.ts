import { makeAutoObservable } from 'mobx'
import type { MaalMel, OcrReviewRow } from '#classic/kit/register/reviewRows.ts'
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
  needsReview: boolean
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
  /** What the register says, in the column that counts. */
  readQuantity: number
  /** What stands in the field instead; undefined as long as nobody has touched it. */
  typed: string | undefined = undefined
  isRemoved = false
  /** The shop's product was deleted meanwhile: its bottles need a new one. */
  isGone = false
  /** Other lines of the register with bottles of the same product: only this one is saved. */
  otherLines: readonly ReviewProduct[] = []
  /** How sure the server has to be of a figure. */
  threshold = USUAL_THRESHOLD
  /** A new one that he wants. */
  isChosen = false
  /** How the register's text shall be recognised from now on, when he has changed it. */
  shortcut = ''
  readonly front = new RowLabel()
  readonly back = new RowLabel()
  /** As the back label says it; 0 when it wasn't read. */
  backMrp = 0
  /** What the front label said: whether the server agrees, and how sure it is. */
  frontCheck: { readonly hasAgreed: boolean; readonly confidence: number } | undefined = undefined
  nameBeforePhoto: string | undefined = undefined

  constructor({ key, item, name, isServersName, size, mrp, currentStock, sessionId, column }: BuiltRow) {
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
    this.rate = isMissing ? 0 : item.rate
    this.currentStock = currentStock
    this.sessionId = sessionId
    this.status = item.status
    this.officialName = item.officialBrandName
    this.secondaryName = secondaryNameOf(item)
    this.needsReview = !isMissing && (item.needsReview || UNSURE.includes(item.status))
    const { opening, receipt, sale, closingStock: closing, total } = item
    this.figures = isMissing ? NO_FIGURES : { opening, receipt, sale, closing, total }
    this.readQuantity = item.quantity ?? 0
    if (item.quantity === undefined) this.readColumn(column)
    const fixed = {
      item: false,
      size: false,
      currentStock: false,
      sessionId: false,
      readName: false,
      readMrp: false,
      readBold: false,
    }
    makeAutoObservable(this, { ...fixed, figures: false, front: false, back: false })
  }

  /** What the quantity's field shows. */
  get quantityText(): string {
    return this.typed ?? (this.quantity > 0 ? String(this.quantity) : '')
  }

  /** A typed 0 counts. */
  get quantity(): number {
    if (this.typed !== undefined) return Number(this.typed) || 0
    return this.keepsShelf && this.hasOtherMrp ? (this.bookedBottles ?? 0) : this.readQuantity
  }

  /** The register doesn't say how many there are. What was there in the morning is no count of the evening. */
  get isBlank(): boolean {
    const { receipt, sale, closing } = this.figures
    return this.readQuantity + receipt + sale + closing === 0
  }

  /** Only its price may be saved: nobody has said how many bottles there are, and the shelf stays as it is. */
  get keepsShelf(): boolean {
    return this.isBlank && this.typed === undefined && !this.isNew && !this.hasOtherName
  }

  /** Some books are below zero, and no shelf is. */
  get bookedBottles(): number | undefined {
    return this.currentStock && Math.max(0, this.currentStock)
  }

  get hasOtherMrp(): boolean {
    return this.mrp > 0 && this.mrp !== this.readMrp
  }

  /** Its new price can't be saved before somebody has counted it. */
  get needsCount(): boolean {
    return this.keepsShelf && this.hasOtherMrp && this.currentStock === undefined
  }

  get hasOtherName(): boolean {
    return this.name.trim() !== this.readName.trim()
  }

  /** The shop has no such product yet. */
  get isNew(): boolean {
    return this.isGone || MADE_KEY.test(this.key) || this.status === 'auto_create' || this.item.autoCreated
  }

  get isNameless(): boolean {
    const name = this.name.trim().toLowerCase()
    return !name || name === 'unknown'
  }

  /** Neither figures nor anything to look at. */
  get isEmpty(): boolean {
    const { opening, receipt, sale, closing } = this.figures
    const isPlain = !this.needsReview && this.item.warnings.length === 0 && !this.isNew
    return isPlain && this.status !== 'missing' && this.quantity < 1 && !opening && !receipt && !sale && !closing
  }

  /** Goes into the books. Whoever types 0 for a row that is else as it was read leaves it out. */
  get isSent(): boolean {
    if (this.isRemoved) return false
    if (this.keepsShelf) return this.hasOtherMrp && !this.needsCount
    const hasOnlyPrice = this.isBlank && this.hasOtherMrp && !this.isNew
    if (this.hasOtherName || this.isEdited || this.quantity > 0 || hasOnlyPrice) return true
    const { closing, sale, receipt } = this.figures
    return this.typed === undefined && (closing > 0 || sale > 0 || receipt > 0)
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

  /** An empty field says nothing about a row that the register says nothing about. */
  type(text: string) {
    this.typed = text || !this.isBlank ? text : undefined
  }

  /** Takes the register's figures from another column; what was typed stays, and so do rows whose cell is blank there. */
  readColumn(column: string) {
    const { opening, receipt, sale, closing } = this.figures
    const figure = figureIn(this.item, column)
    const isSoldOut = column === 'closing' && opening + receipt > 0 && opening + receipt === sale
    const wasEmpty = column === 'opening' && closing + sale > 0 && closing + sale === receipt
    if (figure > 0 || isSoldOut || wasEmpty) this.readQuantity = figure
    for (const line of this.otherLines) line.readColumn(column)
  }

  repeatedBy(line: ReviewProduct) {
    this.otherLines = [...this.otherLines, line]
    this.needsReview = true
  }

  /** Somebody has deleted the shop's product: with its id these bottles would be refused. */
  loseProduct() {
    const hasBottles = !this.keepsShelf && !this.isRemoved
    this.isGone = true
    this.choose(hasBottles)
  }

  /** `madeAt` tells its new key from others. */
  edit({ name, mrp, quantity }: RowEdit, madeAt: Date) {
    const shown = this.keepsShelf ? this.bookedBottles : this.quantity
    // Blanks around it make no other product.
    if (name.trim() === this.readName.trim()) this.takeBackName()
    else if (name.trim() !== this.name.trim()) this.rename(name.trim(), madeAt)
    if (mrp > 0 && Math.abs(mrp - this.mrp) > 0.5) this.isEdited = true
    this.mrp = mrp
    if (mrp > 0) this.rate = mrp
    if (quantity !== shown) this.typed = String(quantity || '')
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
  readonly quantity: number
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
