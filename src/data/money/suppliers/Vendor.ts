import type { JsonFields } from '#core/json/JsonFields.ts'

/** A supplier, whom the shops call a godown: where the stock comes from, and what is owed there. In rupees. */
export interface Vendor {
  readonly id: string
  readonly name: string
  readonly contactPerson: string | undefined
  readonly email: string | undefined
  readonly phone: string | undefined
  readonly address: string | undefined
  readonly city: string | undefined
  readonly state: string | undefined
  readonly postalCode: string | undefined
  readonly taxId: string | undefined
  readonly creditLimit: number
  readonly paymentTerms: string | undefined
  readonly isActive: boolean
  readonly totalPurchases: number
  readonly outstandingBalance: number
  readonly bankAccounts: readonly VendorBankAccount[]
  readonly createdAt: Date
}

export interface VendorBankAccount {
  readonly id: string
  readonly bankName: string
  readonly accountNumber: string
  readonly accountHolder: string
  readonly isDefault: boolean
  readonly createdAt: Date
}

export function readVendor(json: JsonFields): Vendor {
  // Nothing shows this date, but a record without it isn't whole.
  json.required('dateTime', 'updated_at')
  return {
    id: json.required('text', 'id'),
    name: json.required('text', 'name'),
    contactPerson: json.text('contact_person'),
    email: json.text('email'),
    phone: json.text('phone'),
    address: json.text('address'),
    city: json.text('city'),
    state: json.text('state'),
    postalCode: json.text('postal_code'),
    taxId: json.text('tax_id'),
    creditLimit: json.number('credit_limit') ?? 0,
    paymentTerms: json.text('payment_terms'),
    isActive: json.flag('is_active') ?? true,
    totalPurchases: json.number('total_purchases') ?? 0,
    outstandingBalance: json.number('outstanding_balance') ?? 0,
    bankAccounts: json.list('bank_accounts', readVendorBankAccount),
    createdAt: json.required('dateTime', 'created_at'),
  }
}

export const readVendorBankAccount = (json: JsonFields): VendorBankAccount => ({
  id: json.required('text', 'id'),
  bankName: json.required('text', 'bank_name'),
  accountNumber: json.required('text', 'account_number'),
  accountHolder: json.required('text', 'account_holder'),
  isDefault: json.flag('is_default') ?? false,
  createdAt: json.required('dateTime', 'created_at'),
})

/** Street, town, state and postal code on one line; "" when none is known. */
export const vendorAddress = ({ address, city, state, postalCode }: Vendor): string =>
  [address, city, state, postalCode]
    .map((part) => part?.trim())
    .filter(Boolean)
    .join(', ')

/** Whether the supplier has to be paid. Less than a rupee doesn't count. */
export const isDue = ({ outstandingBalance }: Vendor): boolean => outstandingBalance >= 1

export const maskVendorAccountNumber = (number: string): string =>
  number.length <= 4 ? number : `****${number.slice(-4)}`

/** The body of a new or changed supplier. What is undefined stays out of it. */
export interface VendorRequest {
  readonly name: string
  readonly contact_person?: string | undefined
  readonly email?: string | undefined
  readonly phone?: string | undefined
  readonly address?: string | undefined
  readonly city?: string | undefined
  readonly tax_id?: string | undefined
  readonly credit_limit?: number | undefined
  readonly payment_terms?: string | undefined
  readonly is_active: boolean
}

export interface VendorBankAccountRequest {
  readonly bank_name: string
  readonly account_number: string
  readonly account_holder: string
  readonly branch_code?: string | undefined
  readonly is_default: boolean
}
