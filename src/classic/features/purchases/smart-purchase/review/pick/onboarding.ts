import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { type OnboardResult, onboardFromMaster, onboardNew } from '#data/stock/smart-purchase/reviewCalls.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { bottleKey } from '#data/stock/stock/bottleKey.ts'
import { readSize } from '#data/stock/stock/bottleSize.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { sizeOf } from '../rowChecks.ts'
import { reviewTexts } from '../texts/index.ts'
import { askNewProduct } from './askNewProduct.tsx'

/** A product that another shop of the firm has. */
export async function addRowToThisShop(app: App, review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const t = app.get(Bhasha).of(reviewTexts)
  const brandId = row.onboardingPayload?.existingProductId
  if (!brandId || !review.shopId) return SnackbarHelper.showError(t.noCopyData)
  await make(app, review, row, {
    brandId,
    names: [row.matchedDisplayName, row.matchedBrandName],
    name: row.brandName,
    success: t.addedToThisShop,
    failed: t.notAddedToShop,
  })
}

/** A brand of the catalogue that the firm doesn't sell yet. */
export async function createRowFromCatalog(app: App, review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const t = app.get(Bhasha).of(reviewTexts)
  const { masterSaasBrandId: brandId, masterDisplayName } = row.onboardingPayload ?? {}
  if (!brandId || !review.shopId) return SnackbarHelper.showError(t.noCatalogData)
  if (sizeOf(row) < 1) return SnackbarHelper.showError(t.sizeUnknown)
  await make(app, review, row, {
    brandId,
    names: [masterDisplayName],
    name: masterDisplayName || row.brandName,
    success: t.createdFromCatalog,
    failed: t.notCreated,
  })
}

interface FromMaster {
  readonly brandId: string
  readonly names: readonly (string | undefined)[]
  /** The row's, unless the server has another one. */
  readonly name: string
  readonly success: string
  readonly failed: string
}

function make(app: App, review: PurchaseReview, row: SmartPurchaseItem, from: FromMaster): Promise<void> {
  const [sizeMl, cost] = [sizeOf(row), rowValues(row).costPerBottle]
  return review.newProducts.make(row, {
    names: [...from.names, row.brandName],
    sizeMl,
    pack: packOf(row),
    brandId: from.brandId,
    send: (id) => onboardFromMaster(app, review.shopId, { brandId: from.brandId, sizeMl, cost }, id),
    onMade: (made) => mapMade(review, row, made, { ...from, keys: [keyOf(row)] }),
    onRefused: (answer) => tellNotMade(app, answer, from.failed),
  })
}

/** A brand that nobody knows. What was typed for it stays until it is there. */
export async function onboardRowAsNewBrand(app: App, review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const t = app.get(Bhasha).of(reviewTexts)
  const { newProducts, shopId } = review
  if (!shopId) return SnackbarHelper.showError(app.get(Bhasha).of(olderTexts).noShopSelected)
  const form = await askNewProduct(row, newProducts.forms.get(row))
  if (!form || !review.isShown) return
  newProducts.forms.set(row, form)
  const { brandName: name, sizeMl } = form
  const typed = { ...row, brandName: name, sizeMl }
  // Who corrects the name says nothing of other rows that are read so: one of them may be right.
  const isAsRead = [row.brandName, row.onboardingPayload?.suggestedBrandName].includes(name)
  const keys = [keyOf(typed), isAsRead ? keyOf(row) : undefined]
  await newProducts.make(row, {
    names: [name],
    sizeMl,
    pack: packOf(typed),
    send: (id) => onboardNew(app, shopId, form, id),
    onMade: (made) => mapMade(review, row, made, { name, keys, success: t.newBrandCreated }),
    onRefused: (answer) => tellNotMade(app, answer, t.notCreated),
  })
}

/** The size text alone tells a can from a bottle. */
const packOf = ({ size, brandName }: SmartPurchaseItem): string => readSize(size).pack || readSize(brandName).pack

const keyOf = (row: SmartPurchaseItem): string | undefined =>
  sizeOf(row) < 1 ? undefined : bottleKey({ name: row.brandName, size: `${sizeOf(row)}ml ${packOf(row)}` })

interface Made {
  /** The row's, unless the server has another one. */
  readonly name: string
  /** Of rows that are this bottle. */
  readonly keys: readonly (string | undefined)[]
  readonly success: string
}

function mapMade(review: PurchaseReview, row: SmartPurchaseItem, made: OnboardResult, { name, keys, success }: Made) {
  if (!review.isShown) return
  const product = { productId: made.productId, name: made.brandName || name }
  // The server would make the same bottle once more for each other row of it.
  for (const one of review.rows) if (one === row || isOpenTwin(one, row, keys)) review.map(one, product)
  SnackbarHelper.showSuccess(success)
}

function isOpenTwin(one: SmartPurchaseItem, row: SmartPurchaseItem, keys: Made['keys']): boolean {
  const isOpen = !one.userSkipped && !rowValues(one).resolvedProductId
  const key = keyOf(one)
  const [own, other] = [one, row].map(({ onboardingPayload }) => onboardingPayload?.masterSaasBrandId)
  return isOpen && key !== undefined && keys.includes(key) && (!own || !other || own === other)
}

/** 404: this server creates none by itself. */
export function tellNotMade(app: App, answer: ApiResponse | undefined, failed: string) {
  const bhasha = app.get(Bhasha)
  if (answer?.statusCode === 404) SnackbarHelper.showWarning(bhasha.of(reviewTexts).addItYourself)
  else SnackbarHelper.showError(failureText(bhasha, answer, failed))
}
