import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { CorrectionDayReplyBinding, SaleCorrectionBinding } from '#data/desk/corrections/bindings.ts'
import type { CorrectionDayView } from '#data/desk/corrections/daySource/CorrectionDaySourceClient.ts'
import type { CorrectionDayTarget } from '#data/desk/corrections/dayTarget.ts'
import type { SaleDateReplyBinding } from '#data/desk/questions/saleDateBinding.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface Reviewed<Binding> {
  readonly binding: Binding
  /** Whether the group still shows this very answer. It is observable. */
  readonly stillCurrent: () => boolean
}

/** What the server has understood of an amount that somebody has answered. */
export const amountReview = defineScreen<Reviewed<SaleCorrectionBinding>>(
  () => import(`./reply/CorrectionReplyReviewScreen.tsx`),
)

/** A date that somebody has answered and confirmed in the chat, before it counts. */
export const saleDateReview = defineScreen<Reviewed<SaleDateReplyBinding>>(
  () => import(`./sale-date/SaleDateConfirmationReview.tsx`),
)

export interface DaySourceReviewed {
  readonly groupId: string
  readonly shopId: string
  /** What the user has answered to the desk, or figures with his own photo that shall prove them. */
  readonly source:
    | { readonly binding: CorrectionDayReplyBinding }
    | { readonly targets: readonly CorrectionDayTarget[]; readonly message: ChatMessage }
  /** It is observable, and asked at each step. */
  readonly stillCurrent: () => boolean
  /** Leads back into the group, where the question that was just asked waits for a reply. */
  readonly openMessage?: (asked: CorrectionDayView) => unknown
  /** Something follows once this is done: the page then ends by itself. */
  readonly leadsOn?: boolean | undefined
}

/** answerAgain, nightForm: he has answered another amount than the record, and corrects one of the two. */
export type DaySourceEnd = readonly CorrectionDayView[] | 'answerAgain' | 'nightForm'

/**
 * The photo that proves a figure of a day, or several. From a night's expenses it leads to taking them out of the cash.
 * Answers what the server has made of each.
 */
export const daySourceReview = defineScreen<DaySourceReviewed, DaySourceEnd>(
  () => import(`./day-source/CorrectionDaySourceReview.tsx`),
)

export interface CashExpenseReviewed {
  readonly groupId: string
  readonly shopId: string
  readonly binding: CorrectionDayReplyBinding
  /** Confirmed. */
  readonly view: CorrectionDayView
  readonly stillCurrent: () => boolean
  /** Something follows once they are in the books. */
  readonly leadsOn?: boolean | undefined
}

/**
 * Takes proven expenses out of the user's cash. 'outdated': the server has a newer reading than `view`. 'done': they are in
 * the books, and he goes on.
 */
export const cashExpenseReview = defineScreen<CashExpenseReviewed, 'outdated' | 'done'>(
  () => import(`./cash-expense/SourceCashExpenseReview.tsx`),
)
