/*
 * Asks for one of the active vendors in a sheet, or for a new one, and gives back the vendor or
 * undefined. The sheet tells its opener by `close` what was tapped, a vendor or `other`. The
 * opener then goes on to adding one, and shows the sheet again when that gives nothing.
 */
import { supplierAdding } from '#classic/features/purchases/vendors/screens.ts'
import type { App } from '#core/App.ts'
import { isFound } from '#core/text/isFound.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { VendorService } from '#data/money/suppliers/VendorService.ts'
import { type Picked, PickSheet } from '#kit/pick/PickSheet.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { slipTexts } from './texts/index.ts'

/** From whom a delivery came. */
export async function showVendorSheet(app: App, hasLeftAdding = false): Promise<Vendor | undefined> {
  const addOne = supplierAdding(app)
  const picked = await showSheet<Picked<Vendor>>(
    (close) => <VendorSheet mayAdd={Boolean(addOne)} isLedOn={!hasLeftAdding} close={close} />,
    {
      look: 'bv',
      heights: [0.7, 0.95],
      maxWidth: 560,
      padding: '0',
    },
  )
  if (!picked?.other) return picked?.item
  // `true` is needed here: with an empty list the new sheet would otherwise lead straight on to
  // adding again, and nobody who gave that up could get out.
  return (await addOne?.()) ?? showVendorSheet(app, true)
}

interface Props {
  mayAdd: boolean
  /** Where there is none, to the page that adds one. */
  isLedOn: boolean
  close: (picked?: Picked<Vendor>) => void
}

function VendorSheet({ mayAdd, isLedOn, close }: Props) {
  const app = useApp()
  const t = useTexts(slipTexts)
  const { supplier, tryAnew } = useTexts(olderTexts)
  const load = async () => {
    const answer = await app.get(VendorService).getVendors()
    const all = answer.data?.filter(({ isActive }) => isActive)
    // A failed load leaves `all` undefined and so doesn't lead on: the sheet gets the answer
    // itself, with its failure. With vendors who are all inactive the list is empty, and it does.
    if (mayAdd && isLedOn && all?.length === 0) close({ other: true })
    return all ?? answer
  }
  return (
    <PickSheet<Vendor>
      look="bv"
      title={supplier}
      load={load}
      filter={(all, query) => all.filter(({ name }) => isFound(query, name))}
      searchHint={t.findSupplier}
      failed={t.suppliersNotLoaded}
      retry={tryAnew}
      empty={t.noSupplier}
      noMatches={() => t.noSupplier}
      other={mayAdd ? t.addSupplier : undefined}
      keyOf={({ id }) => id}
      row={({ name, city }) => ({ title: name, sub: city })}
      testIds={{ search: 'vendor-search', list: 'vendor-list', empty: 'vendor-empty', other: 'vendor-add' }}
      onPick={close}
    />
  )
}
