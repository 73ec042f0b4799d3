/*
 * Opens the screens of the day accounts by hand, with a group of buttons for each shop. The shops
 * come from the selection provider; where it has none, a made-up one stands in so that each button
 * can still be tried. Role and day are read once per drawing and passed to the screens as their
 * input. The first button opens the check screen with no shop chosen.
 */
import { observer } from 'mobx-react-lite'
import { businessToday } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { dayReportForm } from './doors.ts'
import { dayAccountCheckScreen, salesmanAccountsScreen } from './screens.ts'

/** With a server, `gallery.html?phone#DayAccounts` after signing in to the app: the accounts of each of his shops. */
export default observer(function DayAccountsGallery() {
  const app = useApp()
  const { dukaanein } = app.get(ShopSelectionProvider)
  // Without a server the screens show that nothing could be loaded, and the form is whole.
  const shops = dukaanein.size > 0 ? [...dukaanein] : [['none', 'Balaji Wines Main Road'] as const]
  // Taken from the device's clock, whereas the form reckons its own `today` from the server's. The
  // form opens with `existing: undefined`, which means that nobody has looked for an earlier
  // report, unlike 'none', which says that there isn't one.
  const today = businessToday(app.platform.clock.now())
  // Without a signed-in user the role is an empty string, because the screens are given a string.
  const role = app.session.getUserRole() ?? ''
  return (
    <div data-look="v2" style={{ display: 'grid', gap: 12, padding: 12 }}>
      <V2Button
        label="Check, without a shop"
        testId="check-no-shop"
        onTap={() => open(dayAccountCheckScreen, { shop: undefined, role })}
      />
      {shops.map(([id, name]) => (
        <section key={id} style={{ display: 'grid', gap: 8 }}>
          <h2>{name}</h2>
          <V2Button
            label="His own accounts"
            testId={`own-${id}`}
            onTap={() => open(salesmanAccountsScreen, { shop: { id, name }, role })}
          />
          <V2Button
            label="Write a report"
            testId={`write-${id}`}
            onTap={() => open(dayReportForm, { shopId: id, shopName: name, role, day: today, existing: undefined })}
          />
          <V2Button
            label="Check the reports"
            testId={`check-${id}`}
            onTap={() => open(dayAccountCheckScreen, { shop: { id, name }, role })}
          />
        </section>
      ))}
    </div>
  )
})
