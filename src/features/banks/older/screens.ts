import type { TenantBankAccount } from '#data/banks/TenantBankAccount.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The older pages of the bank accounts. Nothing leads to them. */
export const bankAccountsModernScreen = defineScreen(() => import(`./BankAccountsModernScreen.tsx`))

export const bankAccountDetailModernScreen = defineScreen<{ accountId: string }>(
  () => import(`./BankAccountDetailModernScreen.tsx`),
)

/** Adds an account, or changes the given one. */
export const bankAccountFormModernScreen = defineScreen<{ account?: TenantBankAccount }>(
  () => import(`./BankAccountFormModernScreen.tsx`),
)
