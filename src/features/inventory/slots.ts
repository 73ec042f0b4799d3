import type { BrandVariantEditModel } from '#data/brands/BrandVariantEditModel.ts'
import type { Product } from '#data/products/Product.ts'
import {
  brandCatalogScreen,
  brandImportScreen,
  brandOnboardingScreen,
  customBrandScreen,
  editBrandVariantScreen,
} from '#features/brands/screens.ts'
import { aiStockSetupScreen } from '#features/stock-setup/screens.ts'
import type { Door } from '#kit/stack/Door.ts'

interface EditedVariant {
  readonly model: BrandVariantEditModel
  readonly product: Product
}

/** What the shop's first stock is set up for; without it for everything. */
interface StockSetupInput {
  readonly categoryName?: string | undefined
  readonly categoryId?: string | undefined
  readonly size?: string | undefined
}

interface InventorySlots {
  /** The catalogue of all brands. Answers true when the firm has new ones from it. */
  brandCatalog: Door<object, true> | undefined
  /** Brings brands into the selected shop. The inventory loads anew however it ends. */
  brandOnboarding: Door<object, true> | undefined
  /** Brands from a spreadsheet. Answers true when they are in. */
  brandImport: Door<object, true> | undefined
  customBrand: Door<object, true> | undefined
  editBrandVariant: Door<EditedVariant, true> | undefined
  /** Answers true when there is stock now. */
  aiStockSetup: Door<StockSetupInput, true> | undefined
}

/** What other work puts into the inventory. What is missing has no tile, card or banner there. */
export const inventorySlots: InventorySlots = {
  brandCatalog: brandCatalogScreen,
  brandOnboarding: brandOnboardingScreen,
  brandImport: brandImportScreen,
  customBrand: customBrandScreen,
  editBrandVariant: editBrandVariantScreen,
  aiStockSetup: aiStockSetupScreen,
}
