/*
 * Draws the head of a home page: a greeting by the hour, the user's name, his tag line, the date
 * and the shop. The node's switches decide which of these appear. ShopChooser loads the shops if
 * need be, lets the user pick one, and passes the choice to both the shop selection and the
 * dashboard's filter. TagLine is exported because the profile's header shows the same one.
 */
import { observer } from 'mobx-react-lite'
import type { CSSProperties } from 'react'
import { showShopPicker } from '#classic/kit/pick/showShopPicker.tsx'
import { formatDate } from '#core/time/dateText.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { userDisplayName } from '#data/people/account/userDisplayName.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { OpenIcon, SettingsIcon, ShopIcon } from '#kit/icons.ts'
import { useIsOnTop } from '#kit/stack/useLayer.ts'
import { useNow, useToday } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import { TagLineProvider } from '#unopened/kit/home/TagLineProvider.ts'
import { TagLineConstants } from '#unopened/kit/home/tagLines.ts'
import styles from '../headers.module.css'
import { actionIn, useActions } from '../SDUIActionHandler.tsx'
import type { NodeProps } from '../SDUIRenderer.tsx'
import { isOn } from './propsOf.ts'

/**
 * Afternoon runs from 12:00 to 16:59: hour 16 isn't above 16, and hour 17 is the first of the
 * evening.
 */
const greetingAt = (hour: number): string =>
  hour < 12 ? 'Good Morning' : hour > 16 ? 'Good Evening' : 'Good Afternoon'

/** Who looks at the page, when, and at which shop. */
export const SDUIGreetingHeader = observer(function SDUIGreetingHeader({ node }: NodeProps) {
  const app = useApp()
  const actions = useActions()
  const now = useNow()
  // The greeting goes by the hour of now, the date line by today. They are separate hooks, and the
  // date must come from this one to show the shop's day.
  const today = useToday()
  const { user } = app.get(AuthProvider)
  // Undefined covers both a switched-off name and no selected shop; either way the chooser isn't
  // drawn, and the second line is left out if there is no date either.
  const shopName = isOn(node, 'show_shop_name') ? app.get(ShopSelectionProvider).selectedShop?.name : undefined
  const greeting = greetingAt(now.getHours())
  const settings = actions.tap(actionIn(node.props.settings_action))
  const hasDate = isOn(node, 'show_date_info')
  return (
    <header className={styles.greeting}>
      <div className={styles.line}>
        {isOn(node, 'show_user_name') ? (
          <p className={styles.who}>
            <span>{greeting},</span>
            <b>{(user && userDisplayName(user)) || 'User'}</b>
          </p>
        ) : (
          <b className={styles.who}>{greeting}</b>
        )}
        {isOn(node, 'show_tagline') && <TagLine />}
        {isOn(node, 'show_settings') && (
          <IconButton label="Settings" icon={<SettingsIcon width={22} />} testId="greeting-settings" onTap={settings} />
        )}
      </div>
      {(hasDate || shopName) && (
        <div className={styles.line}>
          {hasDate && <span className={styles.date}>{formatDate(today, 'EEEE, dd MMM')}</span>}
          {hasDate && shopName && <ShopIcon width={14} />}
          {shopName && <ShopChooser name={shopName} />}
        </div>
      )}
    </header>
  )
})

/** The one that the user has chosen for himself. */
export const TagLine = observer(function TagLine() {
  // Read inside an observer, so a newly chosen tag line shows at once wherever this is drawn.
  const { emoji, text, color } = TagLineConstants.infoFor(useApp().get(TagLineProvider).tagLine)
  return (
    <span className={styles.tagLine} style={{ '--tone': color } as CSSProperties} data-testid="tag-line">
      {`${emoji} ${text}`}
    </span>
  )
})

/**
 * The shop's name, which can be tapped unless the loaded list has fewer than two shops and so
 * offers no choice.
 */
const ShopChooser = observer(function ShopChooser({ name }: { name: string }) {
  const app = useApp()
  const known = app.get(ShopSelectionProvider)
  const isOnTop = useIsOnTop()
  // While the shops aren't known, a tap loads them.
  if (known.hasLoaded && !known.isLoading && known.shops.length < 2) return <b className={styles.shop}>{name}</b>
  const pick = async () => {
    // The chooser needs the full list, so a tap during loading waits for it as well.
    if (known.shops.length === 0 || known.isLoading) await known.loadShops()
    // Taken out after the wait; read before it, the list could still be the empty one.
    const { shops, selectedShop, selectShop } = known
    // Loading takes time, and the user may have opened something else meanwhile: the picker
    // mustn't come up over that.
    if (shops.length < 2 || !isOnTop()) return
    const shop = await showShopPicker({ shops, currentId: selectedShop?.id })
    if (!shop) return
    selectShop(shop)
    // The figures have their own shop filter, so it has to be set along with the selection, or the
    // page would name one shop and count another.
    app.get(DashboardProvider).setShopFilter(shop.id)
  }
  return (
    <Tap className={styles.shop} data-reach testId="greeting-shop" onTap={pick}>
      <b>{name}</b>
      <OpenIcon width={18} />
    </Tap>
  )
})
