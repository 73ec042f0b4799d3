/*
 * Gives a way into the supplier pages from one place, with buttons for the list, the details and
 * the form, and shows a transaction sheet directly. The pages read from the shared
 * `VendorProvider`, so the effect fills that provider: from the server for a signed-in owner,
 * otherwise with the constants below. The buttons take their id from the same list.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import type { VendorTransaction } from '#data/money/suppliers/VendorTransaction.ts'
import { godamScreen, supplierScreen } from '#features/money/suppliers/screens.ts'
import { CustomButton, V2Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { vendorDetailScreen, vendorFormScreen, vendorsScreen } from './screens.ts'
import { TransactionSheet } from './TransactionSheet.tsx'

/**
 * Months count from 0, so this is 5 January 2026, 11:00 local time, the same day as `day` in the
 * entry below.
 */
const createdAt = new Date(2026, 0, 5, 11)
/**
 * The totals are plain figures and do not follow from the two ledger entries.
 */
const godown: Vendor = {
  id: 'sample',
  name: 'Sri Venkateshwara Wholesale Liquor and Beverages Agency',
  contactPerson: 'Basavaraj',
  email: 'depot.hubballi@venkateshwara-beverages.example',
  phone: '+919876543210',
  address: '14 Depot Road',
  city: 'Hubballi',
  state: 'Karnataka',
  postalCode: '580020',
  taxId: '29ABCDE1234F1Z5',
  creditLimit: 500_000,
  paymentTerms: 'Net 15',
  isActive: true,
  totalPurchases: 12_345_678.5,
  outstandingBalance: 842_350.5,
  bankAccounts: [
    {
      id: '1',
      bankName: 'State Bank',
      accountNumber: '123456789',
      accountHolder: 'Basavaraj',
      isDefault: true,
      createdAt,
    },
  ],
  createdAt,
}
/**
 * Subtotal and tax are left out, so `taxOf` falls back to 2 % of the amount: 12,345.5 gives
 * 246.91. Without a status, `transactionKind` uses its word for an approved purchase.
 */
const load: VendorTransaction = {
  id: '1',
  vendorId: godown.id,
  vendorName: godown.name,
  type: 'purchase',
  amount: 12_345.5,
  description: 'Bill 1182',
  referenceNo: 'B-1182',
  paymentMethod: undefined,
  createdBy: '',
  createdByName: 'Vikram',
  createdByRole: 'manager',
  createdAt,
  day: '2026-01-05',
  receiptImageUrl: undefined,
  receiptNumber: undefined,
  receiptDate: undefined,
  shopName: 'Balaji Wines Main Road',
  subtotal: undefined,
  taxAmount: undefined,
  status: undefined,
  items: [
    { id: '1', productName: 'Mayurgarh - 750', brandName: 'MG', size: '750', quantity: 12, totalAmount: 12_345.5 },
  ],
}
/**
 * Amount, day and description are carried over from the purchase; the id must differ, as both
 * stand in one ledger.
 */
const paid: VendorTransaction = { ...load, id: '2', type: 'payment', paymentMethod: 'NEFT', items: [] }

/** The suppliers of whoever is signed in; without anybody, one that is made up. */
export default observer(function VendorsGallery() {
  const app = useApp()
  const vendors = app.get(VendorProvider)
  // Read while rendering, so the buttons move on to the first real supplier once the list has
  // come.
  const id = vendors.list.value?.[0]?.id ?? godown.id
  useEffect(() => {
    // `void` makes the effect return undefined; React would otherwise get the promise where it
    // expects a cleanup function.
    if (app.session.owner) return void vendors.loadVendors()
    const account = vendors.of(godown.id)
    // List, supplier and ledger are held apart, so each has to be filled.
    vendors.list.take([godown])
    account.vendor.take(godown)
    account.ledger.take([paid, load])
  }, [app, vendors])
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="Godams" testId="gallery-vendors" onTap={() => open(vendorsScreen)} />
      <CustomButton label="Godam Details" onTap={() => open(vendorDetailScreen, { vendorId: id })} />
      <CustomButton label="Add Vendor" onTap={() => open(vendorFormScreen)} />
      <V2Button label="Suppliers" onTap={() => open(godamScreen)} />
      <V2Button label="One supplier" onTap={() => open(supplierScreen, { id })} />
      <TransactionSheet entry={load} />
    </main>
  )
})
