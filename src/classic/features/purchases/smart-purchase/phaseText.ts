/*
 * Finds the words for a reading stage: a number gives the retry text with that number, a listed
 * name its configured text.
 */
import { readSaleTexts } from '#data/sales/smart-sale/texts/index.ts'
import type { ReadingStage } from '#data/stock/smart-purchase/SmartPurchaseService.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'

const STAGES = {
  preparing: 'purchase.preparing_images',
  compressing: 'purchase.compressing_images',
  uploading: 'purchase.uploading_images',
  queued: 'purchase.queued',
  extracting_bill: 'purchase.reading_bill',
  extracting_gp: 'purchase.reading_gp',
  matching_brands: 'purchase.matching_products',
  done: 'purchase.complete',
} as const

/** A stage that the app doesn't know is shown as the server names it. */
export function phaseText(bhasha: Bhasha, stage: ReadingStage): string {
  if (typeof stage === 'number') return bhasha.of(readSaleTexts).retrying(stage)
  // Object.hasOwn keeps inherited names such as "toString" from counting as listed stages.
  return Object.hasOwn(STAGES, stage) ? bhasha.configText(STAGES[stage as keyof typeof STAGES]) : stage
}
