/*
 * Shows a warning strip as long as a read bill has no supplier, and offers the step that fits. If
 * a name was read from the bill, a tap opens the form to add that supplier; without a name it
 * opens the list to choose from. Both steps write the choice into the review of the same state,
 * and the strip goes away once vendorIdOf finds an id there.
 */
import { observer } from 'mobx-react-lite'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { pickTexts } from '#classic/kit/pick/texts/index.ts'
import { vendorIdOf } from '#data/stock/smart-purchase/applyRequest.ts'
import { OfficeIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseEntryState } from '../PurchaseEntryState.ts'
import { chooseVendor, createVendor } from './createVendor.tsx'
import { bookingTexts } from './texts/index.ts'

/** Says that the bill has no supplier yet. Without one, nobody is owed anything. */
export const VendorBanner = observer(function VendorBanner({ state }: { state: PurchaseEntryState }) {
  const app = useApp()
  const { vendorNotRead } = useTexts(bookingTexts)
  const { selectVendor } = useTexts(pickTexts)
  const { configText } = app.get(Bhasha)
  const { result } = state
  // Before there is a result nothing can be said about a supplier, so the strip waits for it.
  if (!result || vendorIdOf(state)) return null
  // Its name, and not the object itself, decides below: a detected supplier with an empty name is
  // treated as not read.
  const detected = result.detectedVendor
  return (
    <Strip
      tone="warn"
      icon={<OfficeIcon />}
      action={detected?.name ? configText('purchase.create') : selectVendor}
      testId="purchase-vendor-missing"
      onTap={detected?.name ? () => createVendor(app, state, detected) : () => chooseVendor(app, state)}
    >
      {detected?.name ? (
        <>
          {configText('purchase.vendor_missing')}
          <br />
          <b>{detected.name}</b>
        </>
      ) : (
        vendorNotRead
      )}
    </Strip>
  )
})
