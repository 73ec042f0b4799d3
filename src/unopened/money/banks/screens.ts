import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import type { EntryInput } from '#features/money/banks/doors.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The older pages of the bank accounts. Only other older pages lead to them. */
export const bankAccountsModernScreen = defineScreen(() => import(`./BankAccountsModernScreen.tsx`))

export const bankAccountDetailModernScreen = defineScreen<{ accountId: string }>(
  () => import(`./BankAccountDetailModernScreen.tsx`),
)

/** Adds an account, or changes the given one. */
export const bankAccountFormModernScreen = defineScreen<{ account?: TenantBankAccount }>(
  () => import(`./BankAccountFormModernScreen.tsx`),
)

/** Books money in or out of an account. Answers true when it is booked. */
export const recordTransactionScreen = defineScreen<EntryInput, true>(() => import(`./RecordTransactionFormScreen.tsx`))
