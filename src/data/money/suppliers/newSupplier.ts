import { tenIndianDigits } from '#core/phone/indianMobile.ts'
import type { VendorRequest } from './Vendor.ts'

/** Ten digits, "" for an empty field, and nothing for what is no number. */
export const normaliseIndianPhone = (text: string): string | undefined =>
  text.trim() === '' ? '' : tenIndianDigits(text)

/** Which field of a new supplier isn't right yet. */
export function validateSupplier(name: string, phone: string): 'name' | 'phone' | undefined {
  if (name.trim().length < 2) return 'name'
  return normaliseIndianPhone(phone) === undefined ? 'phone' : undefined
}

export function buildVendorRequest(typed: { gst: string; name: string; phone: string; city: string }): VendorRequest {
  const digits = normaliseIndianPhone(typed.phone)
  return {
    name: typed.name.trim().replace(/\s+/g, ' '),
    phone: digits ? `+91${digits}` : undefined,
    city: typed.city.trim() || undefined,
    tax_id: typed.gst.trim().toUpperCase() || undefined,
    is_active: true,
  }
}
