import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { CorrectionDayView } from '#data/desk/corrections/daySource/CorrectionDaySourceClient.ts'
import type { SaleFinanceOpening, SaleFinanceStep } from '#data/desk/day-close/SaleFinanceClient.ts'
import type { DinKaHisaab } from '#data/sales/sales/dayTotals.ts'
import type { OlderMessages } from '#features/chat/chat/screens.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface ClosedGroup {
  readonly groupId: string
  readonly shopId: string
  readonly userId: string
  /** Whether the group still shows this shop's day to this person. It is observable. */
  readonly stillCurrent: () => boolean
  /** The messages of the group; none when the day is closed from another one. */
  readonly messages: () => readonly ChatMessage[]
  /** The messages before these. */
  readonly older: () => OlderMessages | undefined
  /** The shop's last days with their sheets, as the chat has them. */
  readonly days: () => readonly DinKaHisaab[]
  /** Whether this person closes days. Who doesn't may look all the same. */
  readonly mayClose: boolean
  /** The message in which the desk asks this; nothing, and the user knows why, when the group doesn't hold it. */
  readonly findQuestion: (asked: CorrectionDayView) => Promise<ChatMessage | undefined>
}

/** Questions of the desk about the money of this sale. They stand in the chat, and are to be answered before it closes. */
export interface ToAnswer {
  readonly questions: readonly ChatMessage[]
  /** The figures about which the desk will then have been asked. */
  readonly answered: readonly string[]
  readonly settled: SaleFinanceStep
}

/** The night's slip is to be photographed in the chat before the money of this sale can be proven. */
export interface ToPhotograph {
  readonly slipFor: SaleFinanceStep
}

export type CloseEnd = ToAnswer | ToPhotograph | 'closed'

export interface CloseInput extends ClosedGroup {
  /** Of the sale whose money is to be closed; without it, the sale of a day is. */
  readonly settled?: SaleFinanceStep | undefined
  /** The figures of its money about which the desk has asked, once he has answered. */
  readonly answered?: readonly string[] | undefined
  /** He has just sent the night's slip, whatever the chat takes that photo for. */
  readonly hasSentSlip?: boolean
  /** Leads back to a sheet whose rows are to be checked first; missing when it stands in another group. */
  readonly openSheet?: ((recordId: string) => unknown) | undefined
  /** Ends every page of this close, down to the chat; missing on the lowest. */
  readonly leave?: (end?: CloseEnd) => void
}

/** Closes a business day, one confirmed step after the other: first its sale, and from there its money. */
export const closeReview = defineScreen<CloseInput, CloseEnd>(() => import(`./close/CorrectionCloseReview.tsx`))

export interface SaleFinanceInput extends SaleFinanceOpening {
  /** Opens what follows once the payment is settled. */
  readonly onContinue: (settled: SaleFinanceStep) => unknown
}

/** Takes the money of a closed sale into the accounts. */
export const saleFinanceReview = defineScreen<SaleFinanceInput>(() => import(`./payment/SaleFinanceReview.tsx`))
