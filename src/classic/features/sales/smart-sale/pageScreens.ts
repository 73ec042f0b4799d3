import type { SmartSaleExtractedItem } from '#data/sales/smart-sale/readExtractedRow.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Shows how the server has sliced the pages that were just read. true: go on to the rows. */
export const pageGridPreviewScreen = defineScreen<PageGridInput, boolean>(() => import(`./PageGridPreviewScreen.tsx`))

export interface PageGridInput {
  /** The pages as they were sent, in their order. */
  readonly images: readonly Blob[]
  readonly shopName: string
  /** As "05 Mar 2026". */
  readonly dateLabel: string
}

/** The pages of a sale, with the rows that were read from them. */
export const smartSaleImageReviewScreen = defineScreen<ImageReviewInput>(
  () => import(`./SmartSaleImageReviewScreen.tsx`),
)

export interface ImageReviewInput {
  /** The photos, as long as the phone has them. */
  readonly pageBytes: readonly Blob[]
  /** Where the server keeps them, for when it hasn't. */
  readonly imageUrls: readonly string[]
  readonly rows: readonly SmartSaleExtractedItem[]
  readonly shopName: string
  readonly dateText: string
}
