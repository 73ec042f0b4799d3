/*
 * Shows who is signed in and offers the ways on from there: a new chat, the pages the server
 * names, the export of the selected shop, and signing out. A tapped row doesn't act itself. It
 * closes the sheet with a function as the result, and whoever opened the sheet decides when to run
 * it, so the next screen needn't open on top of this one.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { exportScreen } from '#classic/features/papers/evidence/screens.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { askToSignOut } from '#features/people/settings/screens.ts'
import { AddGroupIcon, LogOutIcon, StockIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { SDUIProvider } from '#unopened/homes/server-screens/SDUIProvider.ts'
import { accountEntries } from '#unopened/homes/server-screens/screens.ts'
import { BvAvatar } from '#unopened/kit/names/BvAvatar.tsx'
import styles from './AccountSheet.module.css'
import type { AccountInput } from './accountDoor.ts'

/** These screens speak Hindi in every language. */
const ROLES: Readonly<Record<string, string>> = {
  owner: 'मालिक',
  admin: 'एडमिन',
  saas_admin: 'SaaS एडमिन',
  manager: 'प्रबंधक',
  assistant_manager: 'सहायक प्रबंधक',
  executive: 'कार्यकारी',
  salesman: 'सेल्समैन',
}

/**
 * `startChat` is left out for somebody who may not start chats, and the row for it then goes as
 * well.
 */
export default observer(function AccountSheet({ startChat, close }: ScreenProps<AccountInput, () => unknown>) {
  const app = useApp()
  // With nobody signed in the three fall back to empty text, so the sheet can still be drawn, for
  // instance while signing out.
  const { firstName = '', lastName = '', role = '' } = app.get(AuthProvider).user ?? {}
  const { selectedShop: shop } = app.get(ShopSelectionProvider)
  // With one name missing, `trim` takes away the space that is left over; with both missing
  // nothing remains, and the general word for a user stands in.
  const name = `${firstName} ${lastName}`.trim() || 'उपयोगकर्ता'
  // The server says which pages there are.
  useEffect(() => void app.get(SDUIProvider).ensureLoaded(), [app])
  // Read at each drawing and not kept in state, so that pages which come with the load above can
  // appear while the sheet is open.
  const entries = accountEntries(app)
  // The role is looked up in small letters, so "Owner" finds its Hindi word; a role that isn't in
  // the table is shown as it came. Inside the list of entries, `open` is the entry's own function
  // and hides the imported one. The export row needs the id and name of a shop, so it is absent
  // while none is selected.
  return (
    <div data-look="bv">
      <SheetHead
        title={
          <span className={styles.user}>
            <BvAvatar name={name} diameter={40} />
            <span>
              <span data-testid="khata-naam">{name}</span>
              {role && (
                <span className={styles.role} data-testid="khata-role">
                  {ROLES[role.toLowerCase()] ?? role}
                </span>
              )}
            </span>
          </span>
        }
      />
      {startChat && (
        <Row
          lead={<AddGroupIcon />}
          title="नई बात (समूह / DM)"
          testId="khata-nayi-baat"
          onTap={() => close(startChat)}
        />
      )}
      {entries.map(({ id, icon, label, open }) => (
        <Row key={id} lead={icon} title={label} testId={`khata-${id}`} onTap={() => close(open)} />
      ))}
      {shop && (
        <Row
          lead={<StockIcon />}
          title="निर्यात — Inspector pack"
          sub={shop.name}
          testId="khata-export"
          onTap={() => close(() => open(exportScreen, { shopId: shop.id, shopName: shop.name }))}
        />
      )}
      <div className={styles.wayOut}>
        <Row
          danger
          lead={<LogOutIcon />}
          title="लॉग आउट करें"
          testId="khata-bahar"
          onTap={() => close(() => askToSignOut(app))}
        />
      </div>
    </div>
  )
})
