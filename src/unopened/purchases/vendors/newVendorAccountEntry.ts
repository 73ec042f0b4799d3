/*
 * Joins the typed fields of a bank account to the provider's way of sending them, under a form key
 * that holds the supplier's id, so that suppliers do not share an entry.
 */
import type { App } from '#core/App.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { TypedFields } from '#core/pending/EntryRules.ts'
import type { VendorBankAccountRequest } from '#data/money/suppliers/Vendor.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'

/** One more bank account of a supplier. `typed` reads a `VendorBankAccountRequest`. */
export const newVendorAccountEntry = (app: App, vendorId: string, typed: TypedFields) =>
  new Entry(app, {
    form: `supplier-account|${vendorId}`,
    typed,
    waits: false,
    day: 'none',
    request: () => {
      // A blank branch code becomes undefined; the other fields go on as they were read.
      const { branch_code, ...account } = typed.read() as unknown as VendorBankAccountRequest
      return { ...account, branch_code: branch_code || undefined }
    },
    ...app.get(VendorProvider).newBankAccount(vendorId),
  })
