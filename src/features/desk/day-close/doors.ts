import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { CorrectionDayView } from '#data/desk/corrections/daySource/CorrectionDaySourceClient.ts'
import type { SaleFinanceOpening, SaleFinanceStep } from '#data/desk/day-close/SaleFinanceClient.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface ClosedGroup {
  readonly groupId: string
  readonly shopId: string
  readonly userId: string
  /** Whether the group still shows this shop's day to this person. It is observable. */
  readonly stillCurrent: () => boolean
  /** Those of the group; none when the day is closed from another one. */
  readonly messages: () => readonly ChatMessage[]
  /** Leads back to the desk's question, to be answered; nothing when the group doesn't hold it. */
  readonly openMessage: (question: CorrectionDayView) => Promise<ChatMessage | undefined>
}

export interface CloseInput extends ClosedGroup {
  /** Of the sale whose money is to be closed; without it, the sale of a day is. */
  readonly settled?: SaleFinanceStep
  /** Leads back to a sheet whose rows are to be checked first; missing when it stands in another group. */
  readonly openSheet?: ((recordId: string) => unknown) | undefined
}

/** Closes a business day, one confirmed step after the other. Answers a question of the desk that is to be answered first. */
export const closeReview = defineScreen<CloseInput, ChatMessage>(() => import(`./close/CorrectionCloseReview.tsx`))

export interface SaleFinanceInput extends SaleFinanceOpening {
  /** Opens what follows once the payment is settled. */
  readonly onContinue: (settled: SaleFinanceStep) => unknown
}

/** Takes the money of a closed sale into the accounts. */
export const saleFinanceReview = defineScreen<SaleFinanceInput>(() => import(`./payment/SaleFinanceReview.tsx`))
