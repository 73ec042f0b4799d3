import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import type { Product } from './Product.ts'
import { productChangeDecision } from './ProductChangeRequest.ts'
import type { StockDecision } from './StockDecision.ts'
import { olderProductTexts } from './texts/index.ts'
import { type BrandVerifyResult, type LabelFace, verifyProduct } from './verifyProduct.ts'

const NO_SHOP = 'no_shop'

/** What a label says: the front one the brand's name, the back one the price in rupees. */
type Reading = string | number

interface Doubt {
  readonly requestId: string
  /** undefined when nobody could read it. */
  readonly reading: Reading | undefined
  readonly decision: StockDecision
}

/** One label of a product. */
class Label {
  /** "" without a photo, or when nobody has told its address. */
  url: string
  isThere: boolean
  /** The photo shows that product. */
  isVerified: boolean
  isSending = false
  /** What the product has from it now. */
  taken: Reading | undefined = undefined
  /** It says something else than what was checked before: somebody has to decide. */
  doubt: Doubt | undefined = undefined

  constructor(url = '', isVerified = false, isThere = url !== '') {
    this.url = url
    this.isVerified = isVerified
    this.isThere = isThere
    makeAutoObservable(this, { doubt: observableRef })
  }
}

type LabelsOfProduct = Pick<
  Product,
  'frontImageUrl' | 'backImageUrl' | 'verifiedViaImageFront' | 'verifiedViaImageBack' | 'backImageMrp'
>

/** With what is known of its photos. */
interface Labelled extends Partial<LabelsOfProduct> {
  readonly id: string
  /** Compared with what stands on the label. */
  readonly name: string
  readonly size?: string | undefined
  /** Where their addresses aren't told. */
  readonly hasFront?: boolean
  readonly hasBack?: boolean
}

type Picker = (app: App, face: LabelFace) => Promise<Blob | undefined>

/** The photos of one product's two labels, and what the server reads from them. */
export class LabelPhotos extends InApp {
  readonly front: Label
  readonly back: Label
  /** As the back label says it, in rupees; 0 until it was read. */
  mrp: number
  readonly #product: Labelled
  readonly #batchId: string | undefined

  /** `batchId`: photos that are taken in one go. */
  constructor(app: App, product: Labelled, batchId?: string) {
    super(app)
    this.#product = product
    this.front = new Label(product.frontImageUrl, product.verifiedViaImageFront, product.hasFront)
    this.back = new Label(product.backImageUrl, product.verifiedViaImageBack, product.hasBack)
    this.mrp = product.backImageMrp ?? 0
    this.#batchId = batchId
    makeState(this, { front: false, back: false })
  }

  get isSending(): boolean {
    return this.front.isSending || this.back.isSending
  }

  get doubts(): readonly Doubt[] {
    return [this.front, this.back].flatMap(({ doubt }) => doubt ?? [])
  }

  /** undefined: there is no new photo, or nobody waits for it any more. `labelNews` says the rest. */
  async take(
    face: LabelFace,
    shopId: string | undefined,
    pick: Picker,
  ): Promise<ApiResponse<BrandVerifyResult> | undefined> {
    const label = this[face]
    if (label.isSending) return undefined
    const isCurrent = this.app.session.sameAsNow()
    const photo = await pick(this.app, face)
    if (!photo || label.isSending || !isCurrent()) return undefined
    if (!shopId) return ApiResponse.notSent(NO_SHOP)
    runInAction(() => {
      label.isSending = true
    })
    const { id: productId, name, size } = this.#product
    const sent = { productId, shopId, face, photo, name, size, batchId: this.#batchId }
    const answer = await verifyProduct(this.app, sent)
    if (!isCurrent()) return undefined
    runInAction(() => {
      // The other label may still be on its way.
      label.isSending = false
      if (answer.success && answer.data) this.keep(face, answer.data)
    })
    return answer
  }

  /** The product gets all that its labels say. Answers the one that it didn't get. */
  async acceptReadings(): Promise<SureSave | undefined> {
    let failed: SureSave | undefined
    for (const label of [this.front, this.back]) {
      const { doubt } = label
      if (!doubt) continue
      if ((await doubt.decision.decide('approved')) !== 'approved') failed ??= doubt.decision.saving
      else
        runInAction(() => {
          label.taken = doubt.reading
          label.doubt = undefined
        })
    }
    return failed
  }

  /** The product stays as it is, whatever becomes of the answer: a manager may still see the request. */
  keepCurrent() {
    for (const label of [this.front, this.back]) {
      void label.doubt?.decision.decide('rejected', 'kept current via app')
      label.doubt = undefined
    }
  }

  private keep(face: LabelFace, result: BrandVerifyResult) {
    const label = this[face]
    const { extractedMrp, canonicalName, changeRequestId } = result
    const reading = (face === 'front' ? canonicalName : extractedMrp) || undefined
    label.isThere = true
    label.url = result.photoUrl
    label.isVerified = result.verifiedViaImage
    if (face === 'back' && extractedMrp > 0) this.mrp = extractedMrp
    if (result.autoApplied) label.taken = reading ?? label.taken
    const requestId = !result.autoApplied && result.queued ? changeRequestId : ''
    const { doubt } = label
    // The same photo once more, or another one that says the same.
    if (doubt?.requestId === requestId || (doubt && !requestId && doubt.reading === reading)) return
    // Left open, somebody would be asked about a photo that there is no more.
    void doubt?.decision.decide('rejected', 'photographed again')
    label.doubt = requestId ? { requestId, reading, decision: productChangeDecision(this.app, requestId) } : undefined
  }
}

/** What is said of a photo that was sent. */
export function labelNews(app: App, face: LabelFace, answer: ApiResponse<BrandVerifyResult>) {
  const { success, data, code } = answer
  const t = app.get(Bhasha).of(olderProductTexts)
  if (code === NO_SHOP) return { isError: true, text: t.selectShopFirst }
  if (!success || !data) return { isError: true, text: failureText(app.get(Bhasha), answer, t.notVerified) }
  const { extractedMrp, verifiedViaImage, reason } = data
  const text =
    face === 'back' && extractedMrp > 0
      ? t.priceRead(formatExactRupees(extractedMrp))
      : verifiedViaImage
        ? t.verified
        : reason
          ? t.savedUnverifiedFor(reason)
          : t.savedUnverified
  return { isError: false, text }
}
