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

/** Whether the server has all of what was sent. What was left out doesn't count. */
export function isAsSent(vendor: Vendor, sent: VendorRequest): boolean {
  const held = requestOf(vendor)
  return keysOf(sent).every((key) => sent[key] === undefined || sent[key] === held[key])
}

/** The fields that were emptied in the form, but keep their value: the server changes nothing that is left out. */
export function notEmptied(vendor: Vendor, sent: VendorRequest): (keyof VendorRequest)[] {
  const held = requestOf(vendor)
  return keysOf(sent).filter((key) => sent[key] === undefined && Boolean(held[key]))
}
