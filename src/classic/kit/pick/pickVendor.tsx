/*
 * Lets a supplier be picked, and leads to adding one where the caller allows it. The sheet closes
 * with either an item or `other`; the latter runs `addOne`, and a supplier who comes of it is the
 * answer at once. If none does, the sheet opens again.
 */
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { ShopIcon } from '#kit/icons.ts'
import { type Picked, PickSheet } from '#kit/pick/PickSheet.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { pickTexts } from './texts/index.ts'

interface Props {
  /**
   * Only marks the row; an unknown id marks none.
   */
  chosenId: string | undefined
  /** Leads to where a supplier is added, for who may: a new shop has none yet. */
  addOne: (() => Promise<Vendor | undefined>) | undefined
  /** He has left that page, and would be led there for ever. */
  hasLeftAdding?: boolean
}

/** Who has brought the goods. */
export async function pickVendor(props: Props): Promise<Vendor | undefined> {
  const picked = await showSheet<Picked<Vendor>>((close) => <Vendors {...props} close={close} />, {
    heights: [0.3, 0.5, 0.8],
    start: 1,
    padding: '0',
  })
  // Closed without a choice, it answers undefined here and nothing is added.
  if (!picked?.other) return picked?.item
  // `hasLeftAdding` stops only the leading there by itself; the row for adding can still be
  // tapped.
  return (await props.addOne?.()) ?? pickVendor({ ...props, hasLeftAdding: true })
}

function Vendors({ chosenId, addOne, hasLeftAdding, close }: Props & { close: (picked?: Picked<Vendor>) => void }) {
  const t = useTexts(pickTexts)
  const { addSupplier } = useTexts(supplierTexts)
  const vendors = useApp().get(VendorProvider)
  const load = async () => {
    await vendors.loadVendors()
    // Only a `fresh` list of length 0 counts as having no suppliers. An undefined one, such as
    // when nothing fresh is there, keeps the sheet open.
    if (addOne && !hasLeftAdding && vendors.list.fresh?.length === 0) close({ other: true })
    return vendors.list.value
  }
  return (
    <PickSheet<Vendor>
      look="older"
      title={t.selectVendor}
      load={load}
      empty={t.noVendors}
      other={addOne && addSupplier}
      keyOf={({ id }) => id}
      isSelected={({ id }) => id === chosenId}
      row={({ id, name }) => ({ title: name, lead: <ShopIcon />, testId: `vendor-${id}` })}
      testIds={{ list: 'vendor-list', other: 'vendor-add' }}
      onPick={close}
    />
  )
}
