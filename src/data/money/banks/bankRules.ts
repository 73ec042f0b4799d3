import { JsonFields } from '#core/json/JsonFields.ts'
import { rupeesToType, sumRupees } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import {
  type CreateBankAccountRequest,
  readTenantBankAccount,
  type TenantBankAccount,
  type UpdateBankAccountRequest,
} from './TenantBankAccount.ts'

export const ACCOUNT_KINDS = ['savings', 'current', 'od', 'cash_credit'] as const

export const isOverdraft = (kind: string): boolean => kind === 'od' || kind === 'cash_credit'

export const isInUse = ({ isActive, deletedAt }: TenantBankAccount): boolean => isActive && !deletedAt

/** Accounts in use come first, and the main one before all others. Deleted ones are left out. */
export const inBankOrder = (accounts: readonly TenantBankAccount[]): TenantBankAccount[] =>
  accounts
    .filter(({ deletedAt }) => !deletedAt)
    .toSorted(
      (a, b) =>
        Number(b.isActive) - Number(a.isActive) ||
        Number(b.isDefault) - Number(a.isDefault) ||
        compare(a.bankName.toLowerCase(), b.bankName.toLowerCase()),
    )

const compare = (a: string, b: string) => (a < b ? -1 : Number(a > b))

/** In rupees, over the accounts in use. */
export const totalBalance = (accounts: readonly TenantBankAccount[]): number => sumOf(accounts.filter(isInUse))

/** The same over those that were closed, and not deleted. */
export const closedBalance = (accounts: readonly TenantBankAccount[]): number =>
  sumOf(accounts.filter(({ isActive, deletedAt }) => !isActive && !deletedAt))

const sumOf = (accounts: readonly TenantBankAccount[]) =>
  sumRupees(accounts.map(({ currentBalance }) => currentBalance))

/** What can be taken from an account, overdraft included. Some servers send no sum, so it is added up here. */
export const availableIn = ({ totalAvailableBalance, currentBalance, availableOd }: TenantBankAccount): number =>
  totalAvailableBalance > 0 ? totalAvailableBalance : sumRupees([currentBalance, availableOd])

/** "•••• 7890"; "" when there are too few digits to hide the rest. */
export function maskedAccountNumber(number: string): string {
  const plain = number.replace(/[^\p{L}\p{N}]/gu, '')
  return plain.length < 4 ? '' : `•••• ${plain.slice(-4)}`
}

/** How the server's types of entry are compared. */
export const entryType = (type: string): string => type.trim().toLowerCase()

/** An entry of an unknown type counts as money out. */
export const isMoneyIn = (type: string): boolean => ['deposit', 'od_repayment'].includes(entryType(type))

/** The account form, as it was typed. */
export interface TypedAccount {
  readonly bank: string
  readonly holder: string
  readonly number: string
  readonly ifsc: string
  readonly branch: string
  readonly opening: string
  readonly odLimit: string
  readonly odInterest: string
  readonly note: string
  readonly kind: string
  readonly isMain: boolean
  readonly isActive: boolean
}

const shown = (value: number | undefined) => (value ? String(value) : '')

export const typedFrom = (account: TenantBankAccount | undefined): TypedAccount => ({
  bank: account?.bankName ?? '',
  holder: account?.accountHolderName ?? '',
  number: '',
  ifsc: '',
  branch: account?.branchName ?? '',
  opening: '',
  odLimit: shown(account?.odLimit),
  odInterest: shown(account?.odInterestRate),
  note: account?.notes ?? '',
  kind: ACCOUNT_KINDS.find((kind) => kind === account?.accountType) ?? 'savings',
  isMain: account?.isDefault ?? false,
  isActive: account?.isActive ?? true,
})

/** A new account that was on its way, as it was typed. */
export const typedAgain = (sent: CreateBankAccountRequest) => ({
  ...typedFrom(readTenantBankAccount(new JsonFields({ id: '', ...sent }))),
  number: sent.account_number,
  ifsc: sent.ifsc_code,
  opening: sent.opening_balance ? rupeesToType(sent.opening_balance) : '',
})

type AccountProblem = 'bank' | 'holder' | 'number' | 'ifsc' | 'amount' | 'interest'

export const numberIn = ({ number }: Pick<TypedAccount, 'number'>) => number.replace(/[\s-]/g, '')
export const ifscIn = ({ ifsc }: Pick<TypedAccount, 'ifsc'>) => ifsc.replace(/\s/g, '').toUpperCase()
const openingIn = ({ opening, kind }: TypedAccount) => readTypedRupees(opening, { negative: isOverdraft(kind) })

/** Percent a year; an empty field is 0. */
export function readRate(text: string): number | undefined {
  const typed = text.trim()
  if (typed === '') return 0
  const rate = /^(?:\d+(?:\.\d*)?|\.\d+)$/.test(typed) ? Number(typed) : Number.NaN
  return rate <= 100 ? rate : undefined
}

/** The first thing that is wrong. */
export function accountProblem(typed: TypedAccount, isNew: boolean): AccountProblem | undefined {
  if (!typed.bank.trim()) return 'bank'
  if (!typed.holder.trim()) return 'holder'
  if (isNew) {
    if (!/^\d{6,20}$/.test(numberIn(typed))) return 'number'
    if (!/^[A-Z]{4}0[A-Z0-9]{6}$/.test(ifscIn(typed))) return 'ifsc'
    if (openingIn(typed) === undefined) return 'amount'
  }
  if (!isOverdraft(typed.kind)) return undefined
  if (readTypedRupees(typed.odLimit) === undefined) return 'amount'
  return readRate(typed.odInterest) === undefined ? 'interest' : undefined
}

export function newAccountFrom(typed: TypedAccount): CreateBankAccountRequest {
  const hasOd = isOverdraft(typed.kind)
  return {
    bank_name: typed.bank.trim(),
    account_number: numberIn(typed),
    account_holder_name: typed.holder.trim(),
    ifsc_code: ifscIn(typed),
    branch_name: typed.branch.trim() || null,
    account_type: typed.kind,
    opening_balance: openingIn(typed) ?? 0,
    od_limit: (hasOd && readTypedRupees(typed.odLimit)) || 0,
    od_interest_rate: (hasOd && readRate(typed.odInterest)) || 0,
    is_default: typed.isMain,
    is_primary: typed.isMain,
    notes: typed.note.trim() || null,
  }
}

export function accountChangeFrom(typed: TypedAccount): UpdateBankAccountRequest {
  const hasOd = isOverdraft(typed.kind)
  return {
    bank_name: typed.bank.trim(),
    account_holder_name: typed.holder.trim(),
    branch_name: typed.branch.trim() || null,
    od_limit: hasOd ? (readTypedRupees(typed.odLimit) ?? null) : null,
    od_interest_rate: hasOd ? (readRate(typed.odInterest) ?? null) : null,
    is_active: typed.isActive,
    is_default: typed.isMain,
    is_primary: typed.isMain,
    notes: typed.note.trim() || null,
  }
}

/** The account's present values in the form of a change, to compare them with what was typed. */
export const changeOf = (account: TenantBankAccount): UpdateBankAccountRequest => ({
  bank_name: account.bankName,
  account_holder_name: account.accountHolderName,
  branch_name: account.branchName || null,
  od_limit: account.odLimit,
  od_interest_rate: account.odInterestRate,
  is_active: account.isActive,
  is_default: account.isDefault,
  is_primary: account.isDefault,
  notes: account.notes || null,
})

/** Whether the account shows the change. null leaves a limit as it is, but empties branch and notes. */
export const hasChange = (account: TenantBankAccount, sent: UpdateBankAccountRequest): boolean =>
  account.bankName === sent.bank_name &&
  account.accountHolderName === sent.account_holder_name &&
  (account.branchName ?? '') === (sent.branch_name ?? '') &&
  (sent.od_limit === null || account.odLimit === sent.od_limit) &&
  (sent.od_interest_rate === null || account.odInterestRate === sent.od_interest_rate) &&
  account.isActive === sent.is_active &&
  account.isDefault === sent.is_default &&
  (account.notes ?? '') === (sent.notes ?? '')
