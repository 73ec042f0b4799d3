/*
 * Shows the sheet of one shop and day, with filters above it, a tab for each size and a bar of
 * totals below. The page makes one PurchaReportProvider and passes it to Filters and Body, which
 * observe it and redraw by themselves. A pick in Filters is first set on the provider, which drops
 * the loaded sheet, and then load is called; in the other order the old choice would be fetched.
 * Title, tabs, tables and totals read the same selectedPage, so they agree on the size.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { showShopPicker } from '#classic/kit/pick/showShopPicker.tsx'
import { ServerClock } from '#core/server/ServerClock.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { PurchaReportPage } from '#data/stock/printed-registers/PurchaReport.ts'
import { itemsOf } from '#data/stock/printed-registers/purchaItems.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import {
  CalendarIcon,
  DownloadIcon,
  DropDownIcon,
  ErrorMarkIcon,
  HiddenIcon,
  MailIcon,
  RefreshIcon,
  ShareIcon,
  ShopIcon,
  VisibleIcon,
} from '#kit/icons.ts'
import { TopBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import { PurchaReportProvider } from './PurchaReportProvider.ts'
import { movedText, PurchaTables } from './PurchaTables.tsx'
import styles from './purcha.module.css'
import { usePrinting } from './usePrinting.tsx'

/**
 * The earliest day that the date picker offers; the latest is the server's today.
 */
const FIRST_DAY = '2020-01-01'

export default observer(function PurchaReport({ close }: ScreenProps<object>) {
  const t = useTexts(reportTexts)
  const app = useApp()
  const { selectedShop, ensureLoaded } = app.get(ShopSelectionProvider)
  // Made in the initialiser of the state, so that redrawing keeps the provider with its sheet, day
  // and size. A new page starts with a new one.
  const [state] = useState(() => new PurchaReportProvider(app))
  // The void keeps the promise from being returned, since React takes what an effect returns for
  // its cleanup.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const shopId = selectedShop?.id
  useEffect(() => {
    // The app's shop is taken over once, as soon as there is one. After that state.shopId is set,
    // and a later change of the app's choice leaves the open sheet alone.
    if (!shopId || state.shopId) return
    state.setShop(shopId)
    void state.load()
  }, [state, shopId])
  const { download, downloading, share, sharing } = usePrinting(state)
  const { isLoading, hasData, error, selectedPage, sizes } = state
  // Printing needs loaded data. The tabs and totals also need that there is no error, because Body
  // then shows the error in place of the tables they belong to.
  const canPrint = hasData && !isLoading
  const isShown = canPrint && !error
  // A button has no onTap while its own work runs, so a second tap can't start it twice; the other
  // one stays usable meanwhile.
  const actions = (
    <span className={styles.actions}>
      <CustomButton
        kind="text"
        icon={downloading ? <Ring size={16} /> : <DownloadIcon width={20} />}
        label="PDF"
        testId="purcha-pdf"
        onTap={canPrint && !downloading ? download : undefined}
      />
      <IconButton
        label={t.share}
        icon={sharing ? <Ring /> : <ShareIcon width={22} />}
        tone="var(--accent)"
        testId="purcha-share"
        onTap={canPrint && !sharing ? share : undefined}
      />
    </span>
  )
  // Not the size that was chosen: a sheet that is read anew may no longer have it.
  const title = selectedPage?.size ? t.receiptOf(selectedPage.size) : t.dailyRegister
  // A size that stands on two pages gets one tab, in the place of its first: 750, 180, 750 gives
  // 750 and 180. Tabs are told apart by their value.
  const tabs = [...new Set(sizes)].map((size) => ({ value: size, label: size, testId: `purcha-size-${size}` }))
  return (
    <Page
      ownScroll
      testId="purcha-report"
      top={
        <>
          <TopBar look="older" title={<span className={styles.title}>{title}</span>} actions={actions} onBack={close} />
          <Filters state={state} />
          {isShown && (
            <Tabs
              label={t.size}
              scrollFrom={5}
              items={tabs}
              value={selectedPage?.size ?? ''}
              onPick={state.selectSize}
            />
          )}
        </>
      }
      bottom={isShown && selectedPage && <TotalBar page={selectedPage} stockManage={state.stockManage} />}
    >
      <Body state={state} />
    </Page>
  )
})

const Body = observer(function Body({ state }: { state: PurchaReportProvider }) {
  const t = useTexts(reportTexts)
  const { tryAgain } = useTexts(commonTexts)
  const { configText } = useApp().get(Bhasha)
  // Both load here and selectSize above are handed on without their object, so they have to stay
  // bound to the provider.
  const { isLoading, error, hasData, selectedPage, stockManage, load } = state
  // The order of these checks matters: loading hides an error, and an error hides whatever data
  // there is.
  if (isLoading) {
    return (
      <div className={styles.waiting} aria-busy="true" data-testid="purcha-loading">
        <Ring size={24} />
      </div>
    )
  }
  // This covers a failed load and a shop not yet chosen. In the second case trying again leads
  // back here, as load stops before fetching until there is a shopId.
  if (error) {
    return (
      <StateView
        kind="loadError"
        icon={<ErrorMarkIcon width={64} />}
        title={configText('report.load_failed')}
        text={error}
        testId="purcha-failed"
        action={{ label: tryAgain, icon: <RefreshIcon />, testId: 'purcha-retry', onTap: load }}
      />
    )
  }
  // hasData looks at the pages together. A selected page without goods, beside one that has some,
  // still gets its tables, with blank numbered lines.
  if (!hasData || !selectedPage) {
    return <StateView icon={<MailIcon width={64} />} title={t.noRegister} text={t.noRegisterHint} />
  }
  return <PurchaTables page={selectedPage} stockManage={stockManage} />
})

const Filters = observer(function Filters({ state }: { state: PurchaReportProvider }) {
  const t = useTexts(reportTexts)
  const app = useApp()
  const { shops, selectShop } = app.get(ShopSelectionProvider)
  const dates = useDates()
  const { date, shopId, stockManage } = state
  // The one whose sheet is shown: the app's choice may move on by itself when the list of shops comes.
  const shop = shops.find(({ id }) => id === shopId)
  // The choice goes to the app and to this page's provider, because the page no longer follows the
  // app once it has a shop. Closing the picker without a choice changes nothing.
  const chooseShop = async () => {
    const shop = await showShopPicker({ shops, currentId: shopId })
    if (!shop) return
    selectShop(shop)
    state.setShop(shop.id)
    void state.load()
  }
  const chooseDay = async () => {
    // Asked at the tap and not when drawing, so a page left open past midnight offers the new day.
    const today = app.get(ServerClock).today
    const day = await pickDate({ initial: date, min: FIRST_DAY, max: today })
    if (!day) return
    state.setDate(day)
    void state.load()
  }
  return (
    <div className={styles.filters}>
      <Tap className={styles.shop} testId="purcha-shop" onTap={shops.length > 0 ? chooseShop : undefined}>
        <ShopIcon width={20} />
        <span>{shop?.name ?? t.selectShop}</span>
        <DropDownIcon width={24} />
      </Tap>
      <Tap testId="purcha-date" onTap={chooseDay}>
        <CalendarIcon width={18} />
        {dates.date(date, 'dd/MM/yyyy')}
      </Tap>
      <Tap
        className={styles.stock}
        haptic="selection"
        aria-pressed={stockManage}
        testId="purcha-stock"
        onTap={() => state.setStockManage(!stockManage)}
      >
        {stockManage ? <VisibleIcon width={18} /> : <HiddenIcon width={18} />}
        {t.withStock}
        <b>{stockManage ? t.on : t.off}</b>
      </Tap>
    </div>
  )
})

const TotalBar = ({ page, stockManage }: { page: PurchaReportPage; stockManage: boolean }) => {
  const t = useTexts(reportTexts)
  // Adds up the selected page alone; a page without items gives 0.
  const sumOf = (key: 'openingStock' | 'receipt' | 'sale' | 'closingStock') =>
    itemsOf(page).reduce((sum, item) => sum + item[key], 0)
  // With quantities hidden only the sum of sales is left. Otherwise an opening stock of 12, 3 sent
  // away, 5 sold and 4 left read "12−3", "5" and "4". An opening sum of 0 is left blank, while
  // sales and closing stock do show their 0.
  return (
    <div className={styles.total}>
      {/* On paper the grand total is the whole day's. */}
      <span>{[t.grandTotal, page.size].filter(Boolean).join(' · ')}</span>
      <b>
        {stockManage && (sumOf('openingStock') || '')}
        {stockManage && movedText(sumOf('receipt'))}
      </b>
      <b>{sumOf('sale')}</b>
      <b>{stockManage && sumOf('closingStock')}</b>
    </div>
  )
}
