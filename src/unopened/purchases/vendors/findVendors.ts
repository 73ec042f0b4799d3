import { isFound } from '#core/text/isFound.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'

/** By name, person, e-mail or number. A number is looked for as it is typed. */
export const findVendors = (all: readonly Vendor[], search: string): readonly Vendor[] =>
  all.filter(({ name, contactPerson, email, phone }) => isFound(search, name, contactPerson, email, phone))
