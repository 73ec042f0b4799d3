import type { JsonFields } from '#core/json/JsonFields.ts'
import { sumRupees } from '#core/money/rupees.ts'

/** A bank account of the firm. In rupees. */
export type TenantBankAccount = Readonly<ReturnType<typeof readTenantBankAccount>>

export const readTenantBankAccount = (account: JsonFields) => ({
  id: account.required('text', 'id'),
  bankName: account.text('bank_name') ?? '',
  accountNumber: account.text('account_number') ?? '',
  accountHolderName: account.text('account_holder_name') ?? '',
  ifscCode: account.text('ifsc_code') ?? '',
  branchName: account.text('branch_name'),
  /** "savings", "current", "od", "cash_credit", or what a server may add. */
  accountType: account.text('account_type') ?? 'savings',
  currentBalance: account.number('current_balance') ?? 0,
  odLimit: account.number('od_limit') ?? 0,
  usedOdAmount: account.number('used_od_amount') ?? 0,
  /** Some servers leave it out: read as 0, the overdraft would seem used up. */
  availableOd: account.number('available_od') ?? unusedOd(account),
  totalAvailableBalance: account.number('total_available_balance') ?? 0,
  odInterestRate: account.number('od_interest_rate') ?? 0,
  isActive: account.flag('is_active') ?? true,
  /** The main account. */
  isDefault: account.flag('is_default') ?? false,
  notes: account.text('notes'),
  createdBy: account.text('created_by'),
  createdAt: account.dateTime('created_at'),
  deletedAt: account.dateTime('deleted_at'),
})

const unusedOd = (account: JsonFields): number => {
  const [limit = 0, used = 0] = [account.number('od_limit'), account.number('used_od_amount')]
  return Math.max(0, sumRupees([limit, -used]))
}

export interface BankAccountSummary {
  readonly totalDepositsThisMonth: number
  readonly totalWithdrawalsThisMonth: number
  readonly transactionCount: number
  /** How much of the overdraft is in use. */
  readonly odUtilizationPercent: number
}

/**
 * Some servers write the keys in another way. A missing figure makes the answer fail: shown as 0 it would be believed.
 */
export function readBankAccountSummary(answer: JsonFields): BankAccountSummary {
  const read = (summary: JsonFields): BankAccountSummary => {
    return {
      totalDepositsThisMonth: summary.required('number', 'total_deposits_this_month', 'TotalDepositsThisMonth'),
      totalWithdrawalsThisMonth: summary.required(
        'number',
        'total_withdrawals_this_month',
        'TotalWithdrawalsThisMonth',
      ),
      transactionCount: summary.required('wholeNumber', 'transaction_count', 'TransactionCount'),
      odUtilizationPercent: summary.required('number', 'od_utilization_percent', 'ODUtilizationPercent'),
    }
  }
  return 'summary' in answer.json ? (answer.object('summary', read) ?? read(answer)) : read(answer)
}

/** Every key is always sent: a server may take a missing one for "leave it". In rupees. */
export interface CreateBankAccountRequest {
  readonly bank_name: string
  readonly account_number: string
  readonly account_holder_name: string
  readonly ifsc_code: string
  readonly branch_name: string | null
  readonly account_type: string
  readonly opening_balance: number
  readonly od_limit: number
  readonly od_interest_rate: number
  readonly is_default: boolean
  readonly is_primary: boolean
  readonly notes: string | null
}

/** Number, IFSC, kind and balance of an account can't be changed. */
export interface UpdateBankAccountRequest {
  readonly bank_name: string
  readonly account_holder_name: string
  readonly branch_name: string | null
  readonly od_limit: number | null
  readonly od_interest_rate: number | null
  readonly is_active: boolean
  readonly is_default: boolean
  readonly is_primary: boolean
  readonly notes: string | null
}
