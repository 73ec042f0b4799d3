/*
 * Draws one of two home parts from the server's configuration, as the caller asks. The sections
 * are taken from the configuration document for the current language, and their contents are
 * treated as unknown data: whatever lacks the expected shape is left out instead of breaking the
 * home. Both the cash slip and the shortcuts open their pages through routeDoors, so a route
 * without an entry there leads nowhere.
 */
import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { wordsOf } from '#core/config/languageMap.ts'
import { type LanguageTag, languageTags } from '#core/config/languages.ts'
import { sduiSectionsOf } from '#core/config/sduiSections.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { cashTexts } from '#data/cash/texts/index.ts'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { routeDoors } from '#features/chat-first/screens.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AppsIcon, ReceiptIcon } from '#kit/icons.ts'
import { SDUIIconUtils } from '#kit/SDUIIconUtils.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import styles from './cards.module.css'

/** What the server's configuration puts on the home: the cash slip, and ways to other pages. */
export const ServerCards = observer(function ServerCards({ part }: { part: 'cashSlip' | 'shortcuts' }) {
  const app = useApp()
  const { document } = app.get(AppConfig)
  const tag = languageTags[app.get(Bhasha).language]
  // Worked out again just when the document or the language changes. Before there is a document,
  // config is undefined, and neither part shows anything.
  const config = useMemo(() => document && sduiSectionsOf(document, tag), [document, tag])
  if (part === 'shortcuts') return <Shortcuts given={config?.home_shortcuts} tag={tag} />
  const flags = config?.feature_flags
  // Only a real true turns the slip on; the text "true" or the number 1 doesn't.
  return isJsonObject(flags) && flags.cash_slip === true ? <CashSlip /> : null
})

function CashSlip() {
  const app = useApp()
  const t = useTexts(cashTexts)
  // The shop is read at the tap and not while drawing, so this card needs no observer. Without a
  // selected shop the user gets a message and no page opens.
  const fill = () =>
    app.get(ShopSelectionProvider).selectedShop ? routeDoors['/cash-slip']?.(app) : snack(t.selectShopFirst)
  return (
    <section className={styles.slip} data-testid="home-cash-slip">
      <ReceiptIcon width={24} height={24} aria-hidden="true" />
      <p>
        <b>{t.cashSlip}</b>
        {t.slipExplained}
      </p>
      <Button look="older" label={t.fillSlip} testId="home-fill-slip" onTap={fill} />
    </section>
  )
}

/**
 * A server entry once its route has been found; title is already in the user's language.
 */
interface HomeShortcut {
  readonly title: string
  readonly icon: string
  readonly open: (app: App) => unknown
}

const Shortcuts = observer(function Shortcuts({ given, tag }: { given: unknown; tag: LanguageTag }) {
  const app = useApp()
  const { quickActions } = useTexts(workTexts)
  // Anything but an array counts as empty, and entries that aren't objects are dropped. Of a text,
  // an object with an unknown route and two known ones, two tiles remain, with test ids ending in
  // 0 and 1.
  const shortcuts = (Array.isArray(given) ? given : []).filter(isJsonObject).flatMap((one: JsonObject) => {
    // Its route is an address of the older app, and the router would lead into the newer home.
    const open = routeDoors[String(one.route)]
    // An empty array returned to flatMap removes the entry, so no tile is drawn that couldn't open
    // anything.
    const shortcut: HomeShortcut | undefined = open && { title: wordsOf(one.title, tag), icon: String(one.icon), open }
    return shortcut ?? []
  })
  // Leaves out the heading as well when no shortcut is left.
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
            // The icon's name comes from the server as text, so the component is looked up while
            // drawing.
            const Icon = SDUIIconUtils.iconOf(icon)
            return (
              // biome-ignore lint/suspicious/noArrayIndexKey: the server may name a place twice
              <Tap key={at} className={styles.shortcut} testId={`home-shortcut-${at}`} onTap={() => open(app)}>
                <span>
                  <Icon width={24} height={24} aria-hidden="true" />
                </span>
                {title}
              </Tap>
            )
          })}
        </div>
      </div>
    </section>
  )
})
