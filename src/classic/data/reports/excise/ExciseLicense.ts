/*
 * Turns the server's JSON for an excise license into a typed record and tells how long that
 * license still holds. `readLicense` does the reading, with `readLicenseType` mapping the type's
 * code. `licenseStatus` and `statusText` both build on `daysUntilExpiry` and take `now` from the
 * caller, so one moment can serve them all.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'

const DAY_MS = 86_400_000

export const LICENSE_TYPES = {
  fl2a: { label: 'FL-2A (IMFL + Beer + Wine)', categories: ['IMFL', 'Beer', 'Wine'] },
  fl17: { label: 'FL-17 (Country Liquor + Beer)', categories: ['Country Liquor', 'Beer'] },
  cl2: { label: 'CL-2 (Godown License)', categories: ['Wholesale Depot'] },
  composite: { label: 'COMPOSITE (All Categories)', categories: ['Country Liquor', 'IMFL', 'Beer', 'Wine'] },
} as const

export type LicenseType = keyof typeof LICENSE_TYPES

/**
 * Keys are in capitals because `readLicenseType` raises the text first: 'fl-2a' finds 'FL-2A'.
 * Spaces aren't trimmed. `composite` has no entry, as it is what any unlisted code becomes.
 */
const TYPE_CODES: Readonly<Record<string, LicenseType>> = {
  'FL-2A': 'fl2a',
  FL2A: 'fl2a',
  'FL-17': 'fl17',
  FL17: 'fl17',
  'CL-2': 'cl2',
  CL2: 'cl2',
}

export interface ExciseLicense {
  readonly id: string
  readonly shopId: string
  readonly licenseNumber: string
  readonly licenseType: LicenseType
  readonly issueDate: Date
  readonly expiryDate: Date
  /** In rupees. */
  readonly monthlyFee: number
  readonly issuingAuthority: string | undefined
}

export const readLicenseType = (text: string): LicenseType => TYPE_CODES[text.toUpperCase()] ?? 'composite'

export function readLicense(e: JsonFields): ExciseLicense {
  // A license that the server has only half is none to go by.
  e.required('text', 'tenant_id')
  // These values are read and then dropped: neither date becomes part of the record.
  e.required('dateTime', 'created_at')
  e.required('dateTime', 'updated_at')
  e.flag('is_active')
  for (const key of ['bank_account_id', 'license_conditions', 'license_category']) e.text(key)
  e.object('restrictions', () => undefined)
  return {
    id: e.required('text', 'id'),
    shopId: e.required('text', 'shop_id'),
    licenseNumber: e.required('text', 'license_number'),
    licenseType: readLicenseType(e.required('text', 'license_type')),
    issueDate: e.required('dateTime', 'issued_date', 'issue_date'),
    expiryDate: e.required('dateTime', 'expiry_date'),
    monthlyFee: e.required('number', 'monthly_fee'),
    issuingAuthority: e.text('issuing_authority'),
  }
}

/** Whole days, cut towards 0: on its last day a license has none left, and is still good. */
export const daysUntilExpiry = ({ expiryDate }: Pick<ExciseLicense, 'expiryDate'>, now: Date): number =>
  Math.trunc((expiryDate.getTime() - now.getTime()) / DAY_MS) + 0

export type LicenseStatus = 'expired' | 'expiringSoon' | 'active'

export function licenseStatus(license: Pick<ExciseLicense, 'expiryDate'>, now: Date): LicenseStatus {
  // Has to come before the days are counted: five hours past expiry is also cut to 0 days. At the
  // exact moment of expiry the license isn't expired yet.
  if (now > license.expiryDate) return 'expired'
  const days = daysUntilExpiry(license, now)
  // Part days are cut off first, so 30 days and 23 hours still count as 30 and are 'expiringSoon',
  // while 31 full days are 'active'.
  return days >= 1 && days <= 30 ? 'expiringSoon' : 'active'
}

/**
 * Counts with the same `now` as the status, so the two agree: 12 and a half days ahead reads
 * "Expiring Soon (12 days)".
 */
export function statusText(license: Pick<ExciseLicense, 'expiryDate'>, now: Date): string {
  const status = licenseStatus(license, now)
  if (status === 'expired') return 'Expired'
  return status === 'active' ? 'Active' : `Expiring Soon (${daysUntilExpiry(license, now)} days)`
}
