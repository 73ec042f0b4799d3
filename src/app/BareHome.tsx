/*
 * Draws a plain page for a signed-in user: his name and role, his shops as chips, and a button to
 * log out. What it shows comes from AuthProvider and ShopSelectionProvider; it keeps no state
 * itself, and asks for the shops once it is mounted. When they report an error, its text appears
 * with a button to load them again.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { AuthProvider } from '#data/account/AuthProvider.ts'
import { userDisplayName } from '#data/account/authRecords.ts'
import { LogoutService } from '#data/account/LogoutService.ts'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { shopTexts } from '#data/shops/texts/index.ts'
import { UpdateBanner } from '#features/update/screens.ts'
import { Button } from '#kit/controls/Button.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Notice } from './Notice.tsx'

/**
 * Just one of them is printed, group before record before tab: a record of 'r1' with a tab of
 * 'chat' gives r1.
 */
interface Links {
  group?: string | undefined
  record?: string | undefined
  tab?: string | undefined
}

/** Who is signed in, and his shops. The real home takes its place. */
export default observer(function BareHome({ group, record, tab }: Links) {
  const t = useTexts(commonTexts)
  const app = useApp()
  const { user } = app.get(AuthProvider)
  const shops = app.get(ShopSelectionProvider)
  // The void drops the result, since React would take whatever an effect returns for its clean-up.
  useEffect(() => void shops.ensureLoaded(), [shops])
  return (
    <>
      <UpdateBanner />
      <Notice title={user ? userDisplayName(user) : ''}>
        <p>{user?.role}</p>
        {shops.error && <Button kind="text" label={t.tryAgain} onTap={shops.loadShops} />}
        <p>{shops.error}</p>
        <ChoiceChips
          label={useTexts(shopTexts).chooseShop}
          items={shops.shops.map(({ id, name }) => ({ value: id, label: name }))}
          value={shops.selectedShop?.id}
          onPick={(id) => void shops.selectShopById(id)}
        />
        <p>{group ?? record ?? tab}</p>
        <Button kind="outlined" testId="bare-log-out" label={t.logOut} onTap={() => app.get(LogoutService).logout()} />
      </Notice>
    </>
  )
})
