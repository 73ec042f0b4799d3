import { vendorsScreen } from '#classic/features/purchases/vendors/screens.ts'
import { Refusal } from '#core/async/Action.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { VendorService } from '#data/money/suppliers/VendorService.ts'
import { PickSheet } from '#kit/pick/PickSheet.tsx'
import { open } from '#kit/stack/open.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useApp } from '#l10n/useApp.ts'

/** From whom a delivery came. */
export const showVendorSheet = (): Promise<Vendor | undefined> =>
  showSheet<Vendor>((close) => <VendorSheet close={close} />, {
    look: 'bv',
    heights: [0.7, 0.95],
    maxWidth: 560,
    padding: '0',
  })

function VendorSheet({ close }: { close: (vendor?: Vendor) => void }) {
  const app = useApp()
  const load = async () => {
    const { isSuccess, data, message } = await app.get(VendorService).getVendors()
    return isSuccess && data ? data.filter(({ isActive }) => isActive) : new Refusal(message ?? '')
  }
  const addOne = () => {
    close()
    void open(vendorsScreen)
  }
  return (
    <PickSheet<Vendor>
      look="bv"
      title="Supplier"
      load={load}
      filter={(all, query) => all.filter(({ name }) => name.toLowerCase().includes(query.trim().toLowerCase()))}
      searchHint="सप्लायर खोजें"
      failed="Supplier list nahi mili"
      retry="Dobara koshish"
      empty="Koi supplier nahi"
      noMatches={() => 'Koi supplier nahi'}
      emptyAction={{ label: 'Godam जोड़ें', testId: 'vendor-add', onTap: addOne }}
      keyOf={({ id }) => id}
      row={({ name, city }) => ({ title: name, sub: city })}
      testIds={{ search: 'vendor-search', list: 'vendor-list', empty: 'vendor-empty' }}
      onPick={(picked) => close(picked?.item)}
    />
  )
}
