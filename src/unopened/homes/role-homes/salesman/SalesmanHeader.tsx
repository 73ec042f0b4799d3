/*
 * Draws the top of the salesman's home from the providers and from the SalesmanDayState it is
 * given, and keeps nothing of its own. The arrows and the pills call back into that state, which
 * changes the filter of the dashboard, and the observer then draws the new day. The cards below go
 * by the same dashboard, so the day named here is the one their figures are of.
 */
import { observer } from 'mobx-react-lite'
import { HeroDay, HeroQuickFilterPills } from '#classic/kit/dates/HeroDateHeader.tsx'
import { daysBetween } from '#core/time/businessDay.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { userDisplayName } from '#data/people/account/userDisplayName.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { OpenIcon, SettingsIcon, ShopIcon } from '#kit/icons.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { NotificationBellButton } from '#unopened/chat/notifications/screens.ts'
import { TagLineProvider } from '#unopened/kit/home/TagLineProvider.ts'
import { TagLineConstants } from '#unopened/kit/home/tagLines.ts'
import { homePlaces, shopPicker } from '../places.ts'
import { type SalesmanDayState, salesmanPresets } from './SalesmanDayState.ts'
import styles from './salesman.module.css'
import { greetingForHour, relativeDay } from './salesmanFigures.ts'

/** Who sells, in which shop, and of which day everything below is. */
export const SalesmanHeader = observer(function SalesmanHeader({ state }: { state: SalesmanDayState }) {
  const app = useApp()
  // Only the greeting goes by this hour. The label of the day is counted from state.today, which
  // is the day of the ServerClock.
  const now = useNow()
  const { user } = app.get(AuthProvider)
  const shopName = app.get(ShopSelectionProvider).selectedShop?.name ?? 'Select Shop'
  const tagLine = TagLineConstants.infoFor(app.get(TagLineProvider).tagLine)
  // May come back empty. Then the shop is plain text without the arrow, under the same test id.
  const pickShop = shopPicker(app)
  const shop = (
    <>
      <ShopIcon width={16} />
      <span>{shopName}</span>
    </>
  )
  // Without a range, state.previous and state.next are undefined, and so is the one at whose end
  // the day stands. relativeDay gets the days gone by: 1 reads "Yesterday", -1 "Tomorrow".
  // state.choose is handed over bare, so it has to stay bound to its state.
  return (
    <header className={styles.header}>
      <div className={styles.row}>
        <p className={styles.greeting}>
          {greetingForHour(now.getHours())}, <b>{(user && userDisplayName(user)) || 'User'}</b>
        </p>
        <NotificationBellButton color="#fff" />
        <IconButton
          label="Settings"
          tone="#fff"
          icon={<SettingsIcon width={22} />}
          testId="home-settings"
          onTap={homePlaces.settings}
        />
      </div>
      <div className={styles.row}>
        {pickShop ? (
          <Tap className={styles.shop} data-reach testId="home-shop" onTap={pickShop}>
            {shop}
            <OpenIcon width={16} />
          </Tap>
        ) : (
          <p className={styles.shop} data-testid="home-shop">
            {shop}
          </p>
        )}
        <p className={styles.tagLine}>{`${tagLine.emoji} ${tagLine.text}`}</p>
      </div>
      <div data-testid="home-day">
        <HeroDay
          date={state.day}
          label={relativeDay(daysBetween(state.day, state.today))}
          onPrevious={state.previous}
          onNext={state.next}
        />
      </div>
      <HeroQuickFilterPills options={salesmanPresets} selected={state.preset} onSelect={state.choose} />
    </header>
  )
})
