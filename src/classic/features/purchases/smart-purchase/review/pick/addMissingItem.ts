/*
 * Leads from a tap on "add" to a new line of the bill, by one of three ways. A product of the shop
 * needs only quantity and cost; a brand of the catalogue is first made a product of the shop; an
 * unknown one is typed into a form, made, and only then counted. The two that make a product go
 * through newProducts.make, which is given how to send it and what to do when it was made or
 * refused. All three end in the same small function that adds the line.
 */
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import type { MasterBrand } from '#data/stock/brands/searchMasterBrands.ts'
import { onboardFromMaster, onboardNew } from '#data/stock/smart-purchase/reviewCalls.ts'
import { purchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { readSize, sizeMl } from '#data/stock/stock/bottleSize.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { type Addition, addedPurchaseItem } from '../addedItem.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { reviewTexts } from '../texts/index.ts'
import { askNewProduct } from './askNewProduct.tsx'
import { askQuantityAndCost } from './askQuantityAndCost.tsx'
import { mapToInventoryProduct } from './mapToInventoryProduct.tsx'
import { tellNotMade } from './onboarding.ts'

/** Adds goods that came with the bill and that the reading has missed. */
export async function addMissingItem(app: App, review: PurchaseReview): Promise<void> {
  const t = app.get(Bhasha).of(reviewTexts)
  const mapped = await mapToInventoryProduct(review, { title: t.addMissingItem, allowCreateNew: true })
  if (!mapped || !review.isShown) return
  // The text "new" has to be sorted out before the next line, because the "in" operator throws a
  // TypeError on a string.
  if (mapped === 'new') return createNewProductAndAdd(app, review)
  if ('brand' in mapped) return addFromCatalogue(app, review, mapped.brand, mapped.name)
  const { product, name } = mapped
  const answer = await askQuantityAndCost(name, product.costPrice)
  if (!answer) return
  const { id: productId, size } = product
  add(review, { ...answer, productId, name, size, sizeMl: sizeMl(size) }, t.added(name))
}

function add(review: PurchaseReview, item: Addition, said: string) {
  // Each way here has waited for a sheet or a request just before, so this one check covers them
  // all. If the review has gone, neither the line nor the message appears.
  if (!review.isShown) return
  review.add(addedPurchaseItem(item))
  SnackbarHelper.showSuccess(said)
}

async function addFromCatalogue(app: App, review: PurchaseReview, brand: MasterBrand, name: string): Promise<void> {
  const t = app.get(Bhasha).of(reviewTexts)
  const { brandId } = brand
  const ml = sizeMl(brand.size)
  // Checked before the quantity is asked, so nobody fills in a form for a brand that can't be
  // sent: it needs an id, a size of at least 1 ml and a shop.
  if (!brandId || ml < 1 || !review.shopId) return SnackbarHelper.showError(t.notCreatedFromCatalog)
  const answer = await askQuantityAndCost(name)
  if (!answer || !review.isShown) return
  await review.newProducts.make(review, {
    names: [name, brand.brandName],
    sizeMl: ml,
    pack: readSize(brand.size).pack,
    brandId,
    // A cost left blank is sent as 0, whereas the line added below keeps it undefined.
    send: (id) => onboardFromMaster(app, review.shopId, { brandId, sizeMl: ml, cost: answer.cost ?? 0 }, id),
    onMade: ({ productId, brandName }) =>
      add(
        review,
        { ...answer, productId, name: brandName || name, size: `${ml}ml`, sizeMl: ml },
        t.addedFromCatalog(name),
      ),
    // This answer is the refusal handed in by make; it hides the outer one, which holds quantity
    // and cost.
    onRefused: (answer) => tellNotMade(app, answer, t.notCreatedFromCatalog),
  })
}

async function createNewProductAndAdd(app: App, review: PurchaseReview): Promise<void> {
  const t = app.get(Bhasha).of(reviewTexts)
  const { newProducts, shopId } = review
  if (!shopId) return SnackbarHelper.showError(app.get(Bhasha).of(olderTexts).noShopSelected)
  // The empty item stands in for a row of the bill, since there is none to prefill from. A form
  // kept from an earlier attempt takes its place, so its values needn't be typed again.
  const form = await askNewProduct(purchaseItem({ brandName: '' }), newProducts.forms.get(review))
  if (!form || !review.isShown) return
  // Kept before the request goes out, so that it is there for the next attempt if this one is
  // refused.
  newProducts.forms.set(review, form)
  await newProducts.make(review, {
    names: [form.brandName],
    sizeMl: form.sizeMl,
    pack: readSize(form.brandName).pack,
    send: (id) => onboardNew(app, shopId, form, id),
    onMade: async ({ productId, brandName }) => {
      if (!review.isShown) return
      const name = brandName || form.brandName
      // The quantity is asked only once the product exists, with the cost from the form as
      // suggestion. Cancelling here leaves the product made but adds no line to the bill.
      const answer = await askQuantityAndCost(name, form.cost)
      const size = { size: `${form.sizeMl}ml`, sizeMl: form.sizeMl }
      if (answer) add(review, { ...answer, ...size, productId, name }, t.createdAndAdded(name))
    },
    onRefused: (answer) => tellNotMade(app, answer, t.productNotCreated),
  })
}
