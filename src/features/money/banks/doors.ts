import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** One account, by its id. */
export const bankDetailScreen = defineScreen<{ id: string }>(() => import(`./V2BankDetail.tsx`))

/** Adds an account, or changes the given one. Answers true when it is saved. */
export const bankFormScreen = defineScreen<{ account?: TenantBankAccount }, true>(() => import(`./V2BankForm.tsx`))

export interface EntryInput {
  readonly account: TenantBankAccount
  /** "deposit", "withdrawal" or "od_repayment". */
  readonly transactionType: string
}

/** Books money in or out. Answers true when it is booked. */
export const bankEntryScreen = defineScreen<EntryInput, true>(() => import(`./V2BankLenDen.tsx`))
