import type { Vendor } from '#data/suppliers/Vendor.ts'

/** By name, person, e-mail or number. A number is looked for as it is typed. */
export function findVendors(all: readonly Vendor[], query: string): readonly Vendor[] {
  const wanted = query.toLowerCase()
  return all.filter(
    ({ name, contactPerson = '', email = '', phone = '' }) =>
      phone.includes(query) || [name, contactPerson, email].some((text) => text.toLowerCase().includes(wanted)),
  )
}
