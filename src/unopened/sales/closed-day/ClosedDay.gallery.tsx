/*
 * Lets one walk the flow by hand: the buttons open the closing sheet or the closed day for the
 * same shop and the same business day, counted back from today. What the sheet shows as money is
 * the fixed set of figures below, not what the shop sold, whereas the closed day reads its own.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { closedDayScreen, dinBandSheet } from './screens.ts'

/**
 * Cash and UPI add up to the sales, 24,750 + 16,500.5 = 41,250.5. The variance of -250 makes the
 * sheet show its row as bad.
 */
const figures = { entries: 3, sales: 41_250.5, purchases: 12_000, variance: -250, cash: 24_750, upi: 16_500.5 }

/** With a server, `gallery.html?phone#ClosedDay` after signing in to the app: days of his first shop. */
export default observer(function ClosedDayGallery() {
  const app = useApp()
  // Starts at yesterday; two taps on "The day before" make it 3.
  const [daysAgo, goBack] = useState(1)
  // The pair of defaults steps in when the list of shops is empty.
  const [[id, name] = ['none', 'Balaji Wines Main Road']] = app.get(ShopSelectionProvider).dukaanein
  const shop = { shopId: id, day: addDays(businessToday(app.platform.clock.now()), -daysAgo) }
  const show = () => open(closedDayScreen, { ...shop, shopName: name })
  const closeDay = async (zeroPurchases: number) => {
    // Only a closed day leads on to its page; false means that the purchases were chosen instead.
    if (await open(dinBandSheet, { ...shop, ...figures, zeroPurchases, openPurchases: () => snack('Purchases') }))
      await show()
  }
  return (
    <main style={{ display: 'grid', gap: 12, padding: 12 }}>
      <p>Days ago: {daysAgo}</p>
      <V2Button label="The day before" testId="day-before" onTap={() => goBack(daysAgo + 1)} />
      <V2Button label="Close the day" testId="din-band" onTap={() => closeDay(0)} />
      <V2Button label="Close it, with purchases to mend" testId="din-band-zero-purchases" onTap={() => closeDay(2)} />
      <V2Button label="The day" testId="din-dekho" onTap={show} />
    </main>
  )
})
