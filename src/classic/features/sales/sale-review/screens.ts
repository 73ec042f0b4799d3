import { defineSheet } from '#classic/kit/stack/defineSheet.ts'
import type { App } from '#core/App.ts'
import type { ItemInsight } from '#data/sales/sale-entry/AIValidationResult.ts'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { AddedMissingItem, AddItemInput } from './AddItemSheet.tsx'
import type { BadgeProps } from './AIValidationBadge.tsx'
import type { ReportedSale } from './AIValidationModal.tsx'
import type { PickerProps } from './AlternativeCandidatesPicker.tsx'
import type { GrandTotalProps } from './GrandTotalCard.tsx'
import type { ReceiptTableProps } from './ReceiptTable.tsx'
import type { NamedProduct } from './RenameShortcutSheet.tsx'
import { saleReviewTexts } from './texts/index.ts'

interface Decisions {
  /** Called once the report has closed. */
  readonly onApprove?: (() => unknown) | undefined
  readonly onReject?: (() => unknown) | undefined
}

const report = defineSheet<ReportedSale & { may: readonly ReportEnd[] }, ReportEnd>(
  () => import(`./AIValidationModal.tsx`),
  { heights: [0.5, 0.92], start: 1 },
)

export type ReportEnd = 'approve' | 'reject'

/** All that the comparison of a sale with its pages has found. */
export async function showAiValidation({ onApprove, onReject, ...sale }: ReportedSale & Decisions): Promise<void> {
  const may: ReportEnd[] = [...(onReject ? ['reject' as const] : []), ...(onApprove ? ['approve' as const] : [])]
  const end = await open(report, { ...sale, may })
  if (end === 'approve') await onApprove?.()
  if (end === 'reject') await onReject?.()
}

/** The photographed pages of a sale, on the whole screen. */
export const openReceipts = (app: App, photos: readonly string[], title: string, first = 0): Promise<void> =>
  openPhotos({
    photos,
    at: first,
    title: (at, count) => (count > 1 ? `${title} · ${at + 1} / ${count}` : title),
    hint: app.get(Bhasha).of(saleReviewTexts).pinchToZoom,
    dots: true,
    ...photoKinds.receipt,
  })

/** What is wrong with one product of a sale. */
export const productIssuePopup = defineSheet<{ insight: ItemInsight }>(() => import(`./AIProductIssuePopup.tsx`), {
  maxHeight: 0.92,
})

/** Gives a product the label that the shop writes on its register. Ends with that label. */
export const renameShortcutSheet = defineSheet<NamedProduct, string>(() => import(`./RenameShortcutSheet.tsx`))

/** Chooses what a sale has forgotten, and how many bottles of it. */
export const addItemSheet = defineSheet<AddItemInput, AddedMissingItem>(() => import(`./AddItemSheet.tsx`), {
  heights: [0.4, 0.75, 0.92],
  start: 1,
})

export const AIValidationBadge = definePiece<BadgeProps>(() => import(`./AIValidationBadge.tsx`))
export const ReceiptTableWidget = definePiece<ReceiptTableProps>(() => import(`./ReceiptTable.tsx`))
export const AlternativeCandidatesPicker = definePiece<PickerProps>(() => import(`./AlternativeCandidatesPicker.tsx`))
export const SaleGrandTotalCard = definePiece<GrandTotalProps>(() => import(`./GrandTotalCard.tsx`))
