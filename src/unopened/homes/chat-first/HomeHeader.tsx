/*
 * Draws the top of the home page: the shop's name, the ways to notifications and account, and a
 * greeting with a tag line. Shops, user and tag line come from the app's providers, and a newly
 * picked shop goes back to the shop provider, not to the parent. It also works without a shop,
 * with general words in place of the names.
 */
import { observer } from 'mobx-react-lite'
import { showShopPicker } from '#classic/kit/pick/showShopPicker.tsx'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { NotificationsIcon, OpenIcon } from '#kit/icons.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { TagLineProvider } from '#unopened/kit/home/TagLineProvider.ts'
import { BvAvatar } from '#unopened/kit/names/BvAvatar.tsx'
import styles from './HomeHeader.module.css'
import { openAccount } from './openAccount.ts'
import { routeDoors } from './routeDoors.ts'

/** The shop, and who looks at it. */
export const HomeHeader = observer(function HomeHeader({ shop }: { shop?: Shop }) {
  const app = useApp()
  const now = useNow()
  const { shops, selectShop } = app.get(ShopSelectionProvider)
  const { firstName = '', lastName = '' } = app.get(AuthProvider).user ?? {}
  // `||` and not `??`, because a blank name is trimmed to an empty string and has to fall through
  // as well. A blank first name with the last name "A B" gives "A"; with neither, "User".
  const name = firstName.trim() || lastName.trim().split(' ', 1)[0] || 'User'
  const openNotifications = routeDoors['/notifications']
  const pickShop = async () => {
    const picked = await showShopPicker({ shops, currentId: shop?.id })
    // Nothing picked leaves the selection as it was.
    if (picked) selectShop(picked)
  }
  const shopName = shop?.name ?? 'दुकान'
  const label = `Dukaan: ${shopName}`
  // The name can be tapped only with more than one shop; otherwise there is nothing to choose and
  // it is plain text.
  return (
    <header className={styles.header} data-look="bv">
      <div className={styles.row}>
        {shops.length > 1 ? (
          <Tap className={styles.shop} data-reach aria-label={label} testId="ghar-dukaan" onTap={pickShop}>
            <span data-lines="1">{shopName}</span>
            <OpenIcon width={16} />
          </Tap>
        ) : (
          <p className={styles.shop}>
            <span data-lines="1">{shopName}</span>
          </p>
        )}
        <span className={styles.gap} />
        {openNotifications && (
          <Tap
            className={styles.round}
            aria-label="Notifications"
            testId="ghar-notifications"
            onTap={() => openNotifications(app)}
          >
            <NotificationsIcon width={20} />
          </Tap>
        )}
        <Tap className={styles.round} testId="ghar-account" onTap={() => openAccount(app)}>
          <BvAvatar name={name} diameter={30} onDark />
          <span data-only-spoken>Account</span>
        </Tap>
      </div>
      <p className={styles.greeting}>
        <span>{`${greetingAt(now.getHours())}, ${name}`}</span>
        <span>{app.get(TagLineProvider).tagLine}</span>
      </p>
    </header>
  )
})

/**
 * Each limit belongs to the later greeting: 11 is still सुप्रभात, 12 is नमस्ते, 17 is शुभ संध्या
 * and 21 is शुभ रात्रि. After midnight it starts over, so 2 at night also gets सुप्रभात. Being a
 * const below the component is fine, as it is called only on rendering.
 */
const greetingAt = (hour: number): string =>
  hour < 12 ? 'सुप्रभात' : hour < 17 ? 'नमस्ते' : hour < 21 ? 'शुभ संध्या' : 'शुभ रात्रि'
