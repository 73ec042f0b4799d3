import { vendorsScreen } from '#classic/features/purchases/vendors/screens.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { VendorService } from '#data/money/suppliers/VendorService.ts'
import { PickSheet } from '#kit/pick/PickSheet.tsx'
import { open } from '#kit/stack/open.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { slipTexts } from './texts/index.ts'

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
  const t = useTexts(slipTexts)
  const { supplier, tryAnew } = useTexts(olderTexts)
  const load = async () => {
    const answer = await app.get(VendorService).getVendors()
    return answer.data?.filter(({ isActive }) => isActive) ?? answer
  }
  const addOne = () => {
    close()
    void open(vendorsScreen)
  }
  return (
    <PickSheet<Vendor>
      look="bv"
      title={supplier}
      load={load}
      filter={(all, query) => all.filter(({ name }) => name.toLowerCase().includes(query.trim().toLowerCase()))}
      searchHint={t.findSupplier}
      failed={t.suppliersNotLoaded}
      retry={tryAnew}
      empty={t.noSupplier}
      noMatches={() => t.noSupplier}
      emptyAction={{ label: t.addSupplier, testId: 'vendor-add', onTap: addOne }}
      keyOf={({ id }) => id}
      row={({ name, city }) => ({ title: name, sub: city })}
      testIds={{ search: 'vendor-search', list: 'vendor-list', empty: 'vendor-empty' }}
      onPick={(picked) => close(picked?.item)}
    />
  )
}
