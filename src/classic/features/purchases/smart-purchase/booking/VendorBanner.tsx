import { observer } from 'mobx-react-lite'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { OfficeIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseEntryState } from '../PurchaseEntryState.ts'
import { createVendor } from './createVendor.tsx'
import { bookingTexts } from './texts/index.ts'

/** Says that nobody knows the supplier whom the bill names. Without one, nobody is owed anything. */
export const VendorBanner = observer(function VendorBanner({ state }: { state: PurchaseEntryState }) {
  const app = useApp()
  useTexts(bookingTexts)
  const { configText } = app.get(Bhasha)
  const { result, review } = state
  const detected = result?.detectedVendor
  if (!detected?.name || review.vendorId || result?.matchedVendorId) return null
  return (
    <Strip
      tone="warn"
      icon={<OfficeIcon />}
      action={configText('purchase.create')}
      testId="purchase-vendor-missing"
      onTap={() => createVendor(app, state, detected)}
    >
      {configText('purchase.vendor_missing')}
      <br />
      <b>{detected.name}</b>
    </Strip>
  )
})
