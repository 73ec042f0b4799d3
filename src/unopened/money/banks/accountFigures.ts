import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'

/** "****7890", or all of a short number. */
export const maskedNumber = ({ accountNumber }: TenantBankAccount): string =>
  `****${accountNumber.replace(/\s/g, '').slice(-4)}`

/** How much of the overdraft is in use, in percent. */
export const overdraftUse = ({ odLimit, usedOdAmount }: TenantBankAccount): number =>
  odLimit > 0 ? (usedOdAmount / odLimit) * 100 : 0

export const overdraftTone = (percent: number): string =>
  percent > 80 ? 'var(--red-live)' : percent > 50 ? 'var(--warn)' : 'var(--green-live)'
