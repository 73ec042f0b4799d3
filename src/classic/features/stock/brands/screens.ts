import type { Load } from '#core/async/Load.ts'
import type { BrandVariantEditModel } from '#data/stock/brands/BrandVariantEditModel.ts'
import type { SaasBrand } from '#data/stock/brands/SaasBrand.ts'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The whole catalogue, for the whole firm. Answers true when something from it was added. */
export const brandCatalogScreen = defineScreen<object, true>(() => import(`./catalogue/BrandCatalogModernScreen.tsx`))

/** Brings brands of the catalogue into the selected shop. */
export const brandOnboardingScreen = defineScreen<object, true>(
  () => import(`./onboarding/BrandOnboardingSetupScreen.tsx`),
)

/** The same for whoever enters a delivery: of one kind, or of both. Answers true when brands were added. */
export const deliveredBrandsScreen = defineScreen<{ kind?: SaleKind }, true>(
  () => import(`./onboarding/DeliveredBrandsScreen.tsx`),
)

export interface OnboardingInput {
  /** Missing when none is selected. */
  readonly shopId: string | undefined
  /** The three pages share it: what one of them has added is nowhere offered again. */
  readonly brands: Load<readonly SaasBrand[]>
  /** "" for all that `brands` has. */
  readonly category: string
}

/** How many brands of a category there are in each size. */
export const brandCapacityScreen = defineScreen<OnboardingInput>(() => import(`./onboarding/BrandCapacityScreen.tsx`))

export interface SelectionInput extends OnboardingInput {
  /** The bottles that came stand in a delivery. Asked for here as well, they would be on the shelf twice. */
  readonly forDelivery?: boolean
  /** What alone `brands` has of a delivery. Each kind keeps its own ticks: in the other's list nobody would see them. */
  readonly kind?: SaleKind
  /** The label of a range of sizes; "" for all. */
  readonly range: string
}

/** Answers true when brands were added. */
export const brandSelectionScreen = defineScreen<SelectionInput, true>(
  () => import(`./onboarding/BrandSelectionScreen.tsx`),
)

/** Brands from a spreadsheet. Answers true when they are in. */
export const brandImportScreen = defineScreen<object, true>(() => import(`./import/BrandImportScreen.tsx`))

/** A brand that the catalogue lacks. */
export const customBrandScreen = defineScreen<object, true>(() => import(`./product/CustomBrandFormScreen.tsx`))

interface EditedVariant {
  readonly model: BrandVariantEditModel
  readonly product: Product
}

export const editBrandVariantScreen = defineScreen<EditedVariant, true>(
  () => import(`./product/EditBrandVariantScreen.tsx`),
)
