/*
 * Puts a home into a page with a header, a bell, pulling to refresh and a strip for failures. It
 * also hands the state to `useFollowing`, so a home only has to create its state and read it.
 * Pulling calls `pull`, which refreshes the cash lists too, while the strip repeats `refresh`
 * alone.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { NotificationBellButton } from '#unopened/chat/notifications/screens.ts'
import { HomeScreenHeader } from '#unopened/kit/home/HomeScreenHeader.tsx'
import { homePlaces, shopPicker } from './places.ts'
import type { RoleHomeState } from './RoleHomeState.ts'
import { useFollowing } from './useFollowing.ts'

interface Props {
  /**
   * Must be the same object across renders, which is why the homes keep it in `useState`.
   */
  state: RoleHomeState
  /** One shop is shown, and its name stands at the top. */
  isOfShop?: boolean
  testId: string
  children: ReactNode
}

/** What the homes of owners, managers and assistant managers have in common. */
export const RoleHomeFrame = observer(function RoleHomeFrame({ state, isOfShop, testId, children }: Props) {
  const app = useApp()
  const t = useTexts(commonTexts)
  useFollowing(state)
  // Without `isOfShop` this is falsy, and spreading it adds no props to the header. For a user
  // with one known shop `onShopTap` is undefined, so the name is passed without a tap.
  const shop = isOfShop && {
    shopName: app.get(ShopSelectionProvider).selectedShop?.name ?? 'Select Shop',
    onShopTap: shopPicker(app),
  }
  return (
    <Page pad="0 16px 24px" onRefresh={state.pull} testId={testId}>
      <HomeScreenHeader
        userName={app.get(AuthProvider).user?.firstName.trim() || 'User'}
        bell={<NotificationBellButton />}
        onAvatarTap={homePlaces.settings}
        {...shop}
      />
      {state.hasFailed && (
        <Strip tone="bad" action={t.tryAgain} testId="home-failed" onTap={state.refresh}>
          {t.couldNotLoad}
        </Strip>
      )}
      {children}
    </Page>
  )
})
