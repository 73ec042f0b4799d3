/*
 * Reads a license from the server's JSON and tells how close it is to its end. The dates become
 * plain days, and both the status and its text rest on `daysUntilExpiry`, so they can't disagree
 * for the same moment. The caller passes that moment in; nothing here asks a clock.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'
import { businessToday, daysBetween, type IsoDay } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { exciseTexts } from './texts/index.ts'

type ExciseTexts = TextsOf<typeof exciseTexts>

const SOON_DAYS = 30

/** What may be sold with each. */
export const LICENSE_TYPES = {
  fl2a: ['imfl', 'beer', 'wine'],
  fl17: ['countryLiquor', 'beer'],
  cl2: ['depot'],
  composite: ['countryLiquor', 'imfl', 'beer', 'wine'],
} as const

export type LicenseType = keyof typeof LICENSE_TYPES

/**
 * Keys are in capitals, because `readLicenseType` looks them up so. 'composite' has no entry, as
 * it is what remains when none fits.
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
  readonly issueDate: IsoDay
  /** Its last day: it is good until that has ended in India. */
  readonly expiryDate: IsoDay
  /** In rupees. */
  readonly monthlyFee: number
  readonly issuingAuthority: string | undefined
}

/**
 * 'fl-2a' is looked up as 'FL-2A' and gives 'fl2a'. A text that isn't in the table is not refused
 * but reads as 'composite'.
 */
export const readLicenseType = (text: string): LicenseType => TYPE_CODES[text.toUpperCase()] ?? 'composite'

export function readLicense(e: JsonFields): ExciseLicense {
  // A license that the server has only half is none to go by.
  e.required('text', 'tenant_id')
  e.required('dateTime', 'created_at')
  e.required('dateTime', 'updated_at')
  e.flag('is_active')
  for (const key of ['bank_account_id', 'license_conditions', 'license_category']) e.text(key)
  e.object('restrictions', () => undefined)
  // Reads the field twice: first it must be a date with time, then its text is cut down to the
  // day. The `!` relies on that first check.
  const dayIn = (...keys: string[]) => {
    e.required('dateTime', ...keys)
    return dayOf(e.required('text', ...keys))!
  }
  return {
    id: e.required('text', 'id'),
    shopId: e.required('text', 'shop_id'),
    licenseNumber: e.required('text', 'license_number'),
    licenseType: readLicenseType(e.required('text', 'license_type')),
    issueDate: dayIn('issued_date', 'issue_date'),
    expiryDate: dayIn('expiry_date'),
    monthlyFee: e.required('number', 'monthly_fee'),
    issuingAuthority: e.text('issuing_authority'),
  }
}

/** 0 on its last day, negative afterwards. */
export const daysUntilExpiry = ({ expiryDate }: Pick<ExciseLicense, 'expiryDate'>, now: Date): number =>
  daysBetween(businessToday(now), expiryDate)

export type LicenseStatus = 'expired' | 'expiringSoon' | 'active'

/**
 * One whose last day is 31 March is 'active' through February, 'expiringSoon' from 1 March (30
 * days left) to 31 March (0), and 'expired' from 1 April (-1).
 */
export function licenseStatus(license: Pick<ExciseLicense, 'expiryDate'>, now: Date): LicenseStatus {
  const days = daysUntilExpiry(license, now)
  if (days < 0) return 'expired'
  return days <= SOON_DAYS ? 'expiringSoon' : 'active'
}

/**
 * Only 'expiringSoon' needs a number in its text. The other statuses are themselves keys of the
 * texts, so renaming one means renaming its text.
 */
export function statusText(t: ExciseTexts, license: Pick<ExciseLicense, 'expiryDate'>, now: Date): string {
  const status = licenseStatus(license, now)
  return status === 'expiringSoon' ? t.expiringIn(daysUntilExpiry(license, now)) : t[status]
}
