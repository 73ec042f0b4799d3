/*
 * Builds the pending entry for a new supplier. What was typed becomes the request, and `typedOf`
 * leads the other way, from a `NewVendor` to the fields of the form.
 */
import type { App } from '#core/App.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { TypedFields } from '#core/pending/EntryRules.ts'
import { buildVendorRequest } from '#data/money/suppliers/newSupplier.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import type { NewVendor } from '#data/money/suppliers/vendorChanges.ts'

export interface TypedSupplier {
  readonly name: string
  readonly phone: string
  readonly city: string
  readonly gst: string
  /** See `NewVendor`. */
  readonly isOther: boolean
}

export const EMPTY_SUPPLIER: TypedSupplier = { name: '', phone: '', city: '', gst: '', isOther: false }

/** A new supplier. `typed` reads a `TypedSupplier`. */
export const newSupplierEntry = (app: App, typed: TypedFields) =>
  new Entry(app, {
    form: 'supplier',
    typed,
    waits: false,
    day: 'none',
    // `isOther` is held back from `buildVendorRequest` and laid over its result, so the typed
    // value is the one that counts.
    request: () => {
      const { isOther, ...fields } = typed.read() as unknown as TypedSupplier
      return { ...buildVendorRequest(fields), isOther }
    },
    older: [{ name: 'supplier', place: '', typed: typedOf }],
    ...app.get(VendorProvider).newVendor,
  })

/**
 * The request says `tax_id` where the form says `gst`. Absent fields become empty text or false.
 */
const typedOf = ({ name, phone = '', city = '', tax_id: gst = '', isOther = false }: NewVendor) => ({
  ...{ name, phone, city, gst, isOther },
})
