/*
 * Turns a bank account into the text fields of the older form and the typed text back into
 * requests. olderFrom fills the form, olderProblems checks it, and newOlderAccount or olderChange
 * builds the request. The builders report no errors: an unreadable amount becomes 0 or null there,
 * so olderProblems has to come back empty first. showsOverdraft is shared by the check and both
 * builders, so that a hidden field is neither checked nor read.
 */
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { ifscIn, numberIn, readRate } from '#data/money/banks/bankRules.ts'
import type {
  CreateBankAccountRequest,
  TenantBankAccount,
  UpdateBankAccountRequest,
} from '#data/money/banks/TenantBankAccount.ts'

/** The older account form, as it was typed. */
interface OlderAccount {
  readonly bank: string
  readonly holder: string
  /**
   * May hold spaces, as in "00 12"; numberIn makes "0012" of it.
   */
  readonly number: string
  readonly ifsc: string
  readonly branch: string
  readonly type: string
  /**
   * Matters for a new account only. The change request has no opening balance.
   */
  readonly opening: string
  /**
   * Text as typed, possibly with commas: "6,00,000" is read as 600000.
   */
  readonly odLimit: string
  readonly odInterest: string
  readonly notes: string
  readonly isDefault: boolean
  readonly isPrimary: boolean
  readonly isActive: boolean
}

export const ACCOUNT_TYPES = [
  { value: 'current', label: 'Current Account' },
  { value: 'savings', label: 'Savings Account' },
  { value: 'od', label: 'Overdraft Account' },
  { value: 'cash_credit', label: 'Cash Credit Account' },
] as const

/** "5000.0" */
const decimalText = (value: number) => (Number.isInteger(value) ? `${value}.0` : String(value))

/**
 * Without an account this gives the blank form: type current, amounts "0" and active. With one,
 * whole numbers get a decimal, so 500000 becomes "500000.0", while 11.5 stays "11.5".
 */
export const olderFrom = (account: TenantBankAccount | undefined): OlderAccount => ({
  bank: account?.bankName ?? '',
  holder: account?.accountHolderName ?? '',
  number: account?.accountNumber ?? '',
  ifsc: account?.ifscCode ?? '',
  branch: account?.branchName ?? '',
  type: account?.accountType ?? 'current',
  opening: '0',
  odLimit: account ? decimalText(account.odLimit) : '0',
  odInterest: account ? decimalText(account.odInterestRate) : '0',
  notes: account?.notes ?? '',
  isDefault: account?.isDefault ?? false,
  isPrimary: account?.isDefault ?? false,
  isActive: account?.isActive ?? true,
})

/**
 * A cash credit isn't among these, though it can have an overdraft; olderChange takes care of
 * that.
 */
export const showsOverdraft = ({ type }: OlderAccount): boolean => type === 'current' || type === 'od'

type Problems = Readonly<Partial<Record<keyof OlderAccount, string>>>

/** What has to be put right, by its field. */
export function olderProblems(typed: OlderAccount, isNew: boolean): Problems {
  const amount = 'Please enter a valid amount'
  // The order counts where a field has two rules. Number, IFSC code and opening balance are
  // checked for new accounts only, as a change doesn't send them.
  const rules: readonly (readonly [field: keyof OlderAccount, isWrong: boolean, message: string])[] = [
    ['bank', !typed.bank, 'Please enter bank name'],
    ['holder', !typed.holder, 'Please enter account holder name'],
    ['number', isNew && !numberIn(typed), 'Please enter account number'],
    ['ifsc', isNew && ifscIn(typed).length !== 11, 'IFSC code must be 11 characters'],
    ['ifsc', isNew && !ifscIn(typed), 'Please enter IFSC code'],
    ['opening', isNew && readTypedRupees(typed.opening) === undefined, amount],
    ['odLimit', showsOverdraft(typed) && readTypedRupees(typed.odLimit) === undefined, amount],
    ['odInterest', showsOverdraft(typed) && readRate(typed.odInterest) === undefined, 'Please enter a valid rate'],
  ]
  // For a repeated key, Object.fromEntries keeps the last entry. An empty IFSC code breaks both of
  // its rules and ends up with "Please enter IFSC code"; one of 12 characters breaks only the
  // length rule.
  return Object.fromEntries(rules.filter(([, isWrong]) => isWrong).map(([field, , message]) => [field, message]))
}

/**
 * The part that both requests have in common. A branch or note of nothing but spaces is sent as
 * null, not as empty text.
 */
const shared = (typed: OlderAccount) => ({
  bank_name: typed.bank.trim(),
  account_holder_name: typed.holder.trim(),
  branch_name: typed.branch.trim() || null,
  is_default: typed.isDefault,
  is_primary: typed.isPrimary,
  notes: typed.notes.trim() || null,
})

/** An overdraft that the form doesn't show would count as money that can be taken. */
export function newOlderAccount(typed: OlderAccount): CreateBankAccountRequest {
  const hasOd = showsOverdraft(typed)
  // With type savings, a limit typed as "50000" still goes out as 0: hasOd is false, and the || 0
  // catches that as well as unreadable text.
  return {
    ...shared(typed),
    account_number: numberIn(typed),
    ifsc_code: ifscIn(typed),
    account_type: typed.type,
    opening_balance: readTypedRupees(typed.opening) ?? 0,
    od_limit: (hasOd && readTypedRupees(typed.odLimit)) || 0,
    od_interest_rate: (hasOd && readRate(typed.odInterest)) || 0,
  }
}

/** The type chosen here only shows the overdraft or hides it. Hidden, it stays as it is: a cash credit has one, too. */
export function olderChange(typed: OlderAccount, account: TenantBankAccount): UpdateBankAccountRequest {
  const hasOd = showsOverdraft(typed)
  // For a cash credit with a limit of 500000, a typed "1" is ignored and 500000 is sent again. The
  // chosen type itself isn't part of the request.
  return {
    ...shared(typed),
    od_limit: hasOd ? (readTypedRupees(typed.odLimit) ?? null) : account.odLimit,
    od_interest_rate: hasOd ? (readRate(typed.odInterest) ?? null) : account.odInterestRate,
    is_active: typed.isActive,
  }
}
