import { normaliseIndianPhone } from './newSupplier.ts'
import type { Vendor, VendorRequest } from './Vendor.ts'

/** A supplier's present values in the form of a change. */
export const requestOf = (vendor: Vendor): VendorRequest => ({
  name: vendor.name,
  contact_person: vendor.contactPerson,
  email: vendor.email,
  phone: vendor.phone,
  address: vendor.address,
  city: vendor.city,
  tax_id: vendor.taxId,
  credit_limit: vendor.creditLimit,
  payment_terms: vendor.paymentTerms,
  is_active: vendor.isActive,
})

const keysOf = (request: VendorRequest) => Object.keys(request) as (keyof VendorRequest)[]

/** "98765 43210" is "+919876543210". */
const plainPhone = (text = '') => normaliseIndianPhone(text) ?? text

const plainName = (text: string) => text.trim().replace(/\s+/g, ' ').toLowerCase()

/** Somebody new. `isOther`: he was told that the firm is there, and has typed its own phone number since. */
export interface NewVendor extends VendorRequest {
  readonly isOther?: boolean
}

/** Two firms of one name have a phone number, a town or a tax number each. One number is one firm, however its town is written. */
export function isSameSupplier({ name, phone, city = '', taxId = '' }: Vendor, sent: NewVendor): boolean {
  if (sent.isOther && sent.phone && !phone) return false
  const areOthers = (held: string, typed = '') => Boolean(held && typed) && plainName(held) !== plainName(typed)
  if (plainName(name) !== plainName(sent.name) || areOthers(taxId, sent.tax_id)) return false
  return phone && sent.phone ? plainPhone(phone) === plainPhone(sent.phone) : !areOthers(city, sent.city)
}

/** Whether the server has all of what was sent. What was left out doesn't count. */
export function isAsSent(vendor: Vendor, sent: VendorRequest): boolean {
  const held = requestOf(vendor)
  const isKept = (key: keyof VendorRequest) =>
    key === 'phone' ? plainPhone(sent.phone) === plainPhone(held.phone) : sent[key] === held[key]
  return keysOf(sent).every((key) => sent[key] === undefined || isKept(key))
}

/** The fields that were emptied in the form, but keep their value: the server changes nothing that is left out. */
export function notEmptied(vendor: Vendor, sent: VendorRequest): (keyof VendorRequest)[] {
  const held = requestOf(vendor)
  return keysOf(sent).filter((key) => sent[key] === undefined && Boolean(held[key]))
}
