import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The older form. Answers true once a request was sent. */
export const stockTransferRequestScreen = defineScreen<object, true>(() => import(`./StockTransferRequestScreen.tsx`))

export interface ApprovalsInput {
  /** The id of a transfer that is shown at once. */
  readonly focus?: string | undefined
}

export const stockTransferApprovalsScreen = defineScreen<ApprovalsInput>(
  () => import(`./StockTransferApprovalsScreen.tsx`),
)

export interface DetailInput {
  readonly id: string
  /** It was approved or rejected here. */
  readonly onDecided: () => unknown
}

export const transferDetailScreen = defineScreen<DetailInput>(() => import(`./TransferDetailScreen.tsx`))
