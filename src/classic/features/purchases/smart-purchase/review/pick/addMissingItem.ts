import { onboardFromMaster, onboardNew } from '#classic/data/purchases/smart-purchase/reviewCalls.ts'
import { purchaseItem } from '#classic/data/purchases/smart-purchase/SmartPurchaseItem.ts'
import type { MasterBrand } from '#classic/data/stock/brands/searchMasterBrands.ts'
import { sizeMl } from '#classic/data/stock/products/sizeMl.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { type Addition, addedItem } from '../addedItem.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { askNewProduct } from './askNewProduct.tsx'
import { askQuantityAndCost } from './askQuantityAndCost.tsx'
import { mapToInventoryProduct } from './mapToInventoryProduct.tsx'

/** Adds goods that came with the bill and that the reading has missed. */
export async function addMissingItem(app: App, review: PurchaseReview): Promise<void> {
  const mapped = await mapToInventoryProduct(review, { title: 'Add Missing Item', allowCreateNew: true })
  if (!mapped || !review.isShown) return
  if (mapped === 'new') return createNewProductAndAdd(app, review)
  if ('brand' in mapped) return addFromCatalogue(app, review, mapped.brand, mapped.name)
  const { product, name } = mapped
  const answer = await askQuantityAndCost(name, product.mrp)
  if (!answer) return
  const { id: productId, size } = product
  add(review, { ...answer, productId, name, size, sizeMl: sizeMl(size) }, `Added ${name}`)
}

function add(review: PurchaseReview, item: Addition, said: string) {
  if (!review.isShown) return
  review.add(addedItem(item))
  SnackbarHelper.showSuccess(said)
}

const FAILED = 'Could not create from catalog'

async function addFromCatalogue(app: App, review: PurchaseReview, brand: MasterBrand, name: string): Promise<void> {
  const { brandId } = brand
  const ml = sizeMl(brand.size)
  if (!brandId || ml < 1 || !review.shopId) return SnackbarHelper.showError(FAILED)
  const answer = await askQuantityAndCost(name)
  if (!answer || !review.isShown) return
  await review.newProducts.make(review, {
    names: [name, brand.brandName],
    sizeMl: ml,
    brandId,
    send: () => onboardFromMaster(app, review.shopId, { brandId, sizeMl: ml, cost: answer.cost }),
    onMade: ({ productId, brandName }) =>
      add(
        review,
        { ...answer, productId, name: brandName || name, size: `${ml}ml`, sizeMl: ml },
        `Added ${name} from catalog`,
      ),
    onRefused: (refusal) => SnackbarHelper.showError(refusal?.message || FAILED),
  })
}

async function createNewProductAndAdd(app: App, review: PurchaseReview): Promise<void> {
  const { newProducts, shopId } = review
  if (!shopId) return SnackbarHelper.showError('No shop selected')
  const form = await askNewProduct(purchaseItem({ brandName: '' }), newProducts.forms.get(review))
  if (!form || !review.isShown) return
  newProducts.forms.set(review, form)
  await newProducts.make(review, {
    names: [form.brandName],
    sizeMl: form.sizeMl,
    send: () => onboardNew(app, shopId, form),
    onMade: async ({ productId, brandName }) => {
      if (!review.isShown) return
      const name = brandName || form.brandName
      const answer = await askQuantityAndCost(name, form.cost)
      const size = { size: `${form.sizeMl}ml`, sizeMl: form.sizeMl }
      if (answer) add(review, { ...answer, ...size, productId, name }, `Created & added ${name}`)
    },
    onRefused: (refusal) => SnackbarHelper.showError(refusal?.message || 'Could not create product'),
  })
}
