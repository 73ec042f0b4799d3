import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { ShopIcon } from '#kit/icons.ts'
import { PickSheet } from '#kit/pick/PickSheet.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { pickTexts } from './texts/index.ts'

/** Who has brought the goods. */
export const pickVendor = (chosenId: string | undefined): Promise<Vendor | undefined> =>
  showSheet<Vendor>((close) => <Vendors chosenId={chosenId} close={close} />, {
    heights: [0.3, 0.5, 0.8],
    start: 1,
    padding: '0',
  })

function Vendors({ chosenId, close }: { chosenId: string | undefined; close: (vendor?: Vendor) => void }) {
  const t = useTexts(pickTexts)
  const vendors = useApp().get(VendorProvider)
  const load = async () => {
    await vendors.loadVendors()
    return vendors.list.value
  }
  return (
    <PickSheet<Vendor>
      look="older"
      title={t.selectVendor}
      load={load}
      empty={t.noVendors}
      keyOf={({ id }) => id}
      isSelected={({ id }) => id === chosenId}
      row={({ id, name }) => ({ title: name, lead: <ShopIcon />, testId: `vendor-${id}` })}
      testIds={{ list: 'vendor-list' }}
      onPick={(picked) => close(picked?.item)}
    />
  )
}
