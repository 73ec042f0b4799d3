/*
 * Draws the parts of the home that the server's config decides on. The page places ServerCards
 * twice, once for each part, and both read the one config in the SDUIProvider. Until it has come,
 * and also if it never does, both parts draw nothing and the rest of the home stands without them.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AppsIcon, ReceiptIcon } from '#kit/icons.ts'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { placeAt, routeDoors } from '#unopened/homes/chat-first/screens.ts'
import type { HomeShortcut } from '#unopened/homes/server-screens/ScreenDocument.ts'
import { SDUIProvider } from '#unopened/homes/server-screens/SDUIProvider.ts'
import { SDUIIconUtils } from '#unopened/kit/SDUIIconUtils.ts'
import styles from './cards.module.css'

/** What the server puts on the home: the cash slip, and ways to other pages. */
export const ServerCards = observer(function ServerCards({ part }: { part: 'cashSlip' | 'shortcuts' }) {
  const provider = useApp().get(SDUIProvider)
  // Runs once for each part on the page, so loading is asked for twice; hence ensureLoaded and not
  // a plain load.
  useEffect(() => void provider.ensureLoaded(), [provider])
  const { config } = provider
  if (part === 'shortcuts') return <Shortcuts of={config?.homeShortcuts ?? []} />
  // A missing config, a missing flag and a flag that is off come to the same: no card.
  return config?.featureFlags.get('cash_slip') ? <CashSlip /> : null
})

function CashSlip() {
  const app = useApp()
  const t = useTexts(cashTexts)
  // The shop is looked up at the tap, so a shop chosen after drawing counts. If the route has no
  // door, the tap does nothing.
  const fill = () =>
    app.get(ShopSelectionProvider).selectedShop ? routeDoors['/cash-slip']?.(app) : snack(t.selectShopFirst)
  return (
    <section className={styles.slip} data-testid="home-cash-slip">
      <ReceiptIcon width={24} />
      <p>
        <b>{t.cashSlip}</b>
        {t.slipExplained}
      </p>
      <CustomButton label={t.fillSlip} testId="home-fill-slip" onTap={fill} />
    </section>
  )
}

function Shortcuts({ of }: { of: readonly HomeShortcut[] }) {
  const app = useApp()
  const { quickActions } = useTexts(workTexts)
  // Its route is an address of the older app, and the router would lead into the newer home.
  const shortcuts = of.flatMap(({ title, icon, route }) => {
    // A route without a place here is dropped: an empty array vanishes in flatMap. Of three
    // shortcuts with one unknown route, two remain, and their test ids count 0 and 1.
    const open = placeAt(route)
    return open ? { title, icon, open } : []
  })
  // Asked after the sorting out, so a list of nothing but unknown routes leaves no empty card. It
  // stands below the hooks, which have to run at every drawing.
  if (shortcuts.length === 0) return null
  return (
    <section className={styles.card} data-testid="home-shortcuts">
      <div className={styles.shortcuts}>
        <h2 className={styles.head}>
          <AppsIcon />
          <b>{quickActions}</b>
        </h2>
        <div className={styles.tiles}>
          {shortcuts.map(({ title, icon, open }, at) => {
            // The capital letter matters: JSX would take a lower-case name for an HTML tag.
            const Icon = SDUIIconUtils.iconOf(icon)
            return (
              // biome-ignore lint/suspicious/noArrayIndexKey: the server may name a place twice
              <Tap key={at} className={styles.shortcut} testId={`home-shortcut-${at}`} onTap={() => open(app)}>
                <span>
                  <Icon width={24} />
                </span>
                {title}
              </Tap>
            )
          })}
        </div>
      </div>
    </section>
  )
}
