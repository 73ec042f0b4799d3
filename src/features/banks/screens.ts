import type { TenantBankAccount } from '#data/banks/TenantBankAccount.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** All bank accounts of the firm. */
export const bankScreen = defineScreen(() => import(`./V2BankScreen.tsx`))

export interface EntryInput {
  readonly account: TenantBankAccount
  /** "deposit", "withdrawal" or "od_repayment". */
  readonly transactionType: string
}

/** The older form for what goes in and out. Nothing leads to it. Answers true when the entry is booked. */
export const recordTransactionScreen = defineScreen<EntryInput, true>(() => import(`./RecordTransactionFormScreen.tsx`))
