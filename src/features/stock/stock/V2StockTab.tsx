/*
 * Shows the stock of one shop and keeps it current. A StockTabState holds the loaded value and the
 * rows; register changes, stock news and the return from each screen opened here call its load
 * again. While the loaded value carries a setup, StockSetup stands in the body, otherwise
 * StockRows. The start mark saved for the shop decides how StockSetup treats it, and viewOnly
 * takes away the ways to receive goods, open the register or enter a delivery.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { may } from '#core/access/permissions.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { readShopStartMark, saveShopStartMark } from '#data/people/shops/shopStartMark.ts'
import { purchaseTexts } from '#data/stock/purchases/texts/index.ts'
import { RegisterDaud } from '#data/stock/register/RegisterDaud.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { registerScreen } from '#features/stock/register/screens.ts'
import { shortReceivingScreen } from '#features/stock/short-receiving/screens.ts'
import { StockScanNaBhejaSuchi } from '#features/stock/stock-scan/screens.ts'
import { openTool, toolTexts } from '#features/tools/screens.ts'
import { Button } from '#kit/controls/Button.tsx'
import { LorryIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { PastSales } from './PastSales.tsx'
import { StockHead } from './StockHead.tsx'
import { StockRows } from './StockRows.tsx'
import { StockSetup } from './StockSetup.tsx'
import { StockTabState } from './StockTabState.ts'
import type { StockProps } from './screens.ts'
import styles from './stock.module.css'
import { stockTabTexts } from './texts/index.ts'

export default observer(function V2StockTab({ shop, role, viewOnly }: StockProps) {
  const app = useApp()
  // The state belongs to one shop id, so shop.id is its only dependency. The effects below list
  // the state as theirs and subscribe anew when it is replaced.
  const state = useLoad((app) => new StockTabState(app, shop.id), [shop.id])
  // What onChange returns becomes the effect's cleanup, which React runs before subscribing again
  // and on unmount. The same holds for the two effects below.
  useEffect(() => app.get(RegisterDaud).onChange(state.load), [app, state])
  useEffect(() => app.get(StockTaazgi).onNews(state.load), [app, state])
  useEffect(() => state.follow(), [state])
  const t = useTexts(stockTabTexts)
  const { shortReceiving } = useTexts(purchaseTexts)
  const { received } = useTexts(toolTexts)

  const config = app.get(AppConfig)
  // Both features have to be on: with either one off, the scan piece isn't rendered at all.
  const takesScans = config.feature('stock_setup_async_jobs') && config.feature('scanner_mlkit')
  const { value, hasFailed, load } = state
  // Rows turn the tab from a beginning into a running stock: they bring the head and the button
  // for a further delivery, and take away PastSales.
  const hasRows = state.rows.length > 0
  const receive = async () => {
    await open(shortReceivingScreen, { shop })
    // Not awaited: receive is done as soon as the user is back, while openRegister and
    // enterDelivery also wait for the reload.
    void load()
  }
  const openRegister = async (again: boolean) => {
    await open(registerScreen, { shop, again })
    await load()
  }
  const enterDelivery = async () => {
    // The tool below is opened without a shop id, so this shop has to be the selected one first.
    // If the selection doesn't succeed, nothing is marked and nothing opens.
    if (!(await app.get(ShopSelectionProvider).selectShopById(shop.id))) return
    // Only for a shop without rows. It is written before the tool opens, so the answer stands even
    // if the user comes back without a delivery.
    if (!hasRows) saveShopStartMark(app, false, shop.id)
    await openTool(app, 'received')
    await load()
  }
  // Three answers: undefined leaves isNew undefined, true makes isNew false and withholds
  // onDelivery, false makes isNew true and offers onDelivery unless the tab is viewOnly.
  const wasRunning = readShopStartMark(app, shop.id)
  return (
    <div className={styles.tab} data-look="v2">
      {hasRows && <StockHead state={state} shop={shop} />}
      {takesScans && <StockScanNaBhejaSuchi shopId={shop.id} onChange={load} />}
      {/* Not before it is known what comes: nothing shall move under the finger. */}
      {(value || hasFailed) && (
        <>
          {!hasRows && <PastSales shop={shop} />}
          {!viewOnly && may(role, 'recordShortDeliveries') && (
            <div className={styles.receiving}>
              <Button
                kind="text"
                icon={<LorryIcon />}
                label={shortReceiving}
                testId="v2-stock-short-receiving"
                onTap={receive}
              />
              {/* Where he has found the first delivery, he looks for the next. */}
              {hasRows && <Button kind="text" label={received} testId="v2-stock-aur-maal" onTap={enterDelivery} />}
            </div>
          )}
        </>
      )}
      <LoadView of={state} failed={t.stockDidNotLoad} retryTestId="v2-stock-phir-lao">
        {({ setup }) =>
          setup ? (
            <StockSetup
              setup={setup}
              onCheck={load}
              onRegister={viewOnly ? undefined : openRegister}
              isNew={wasRunning === undefined ? undefined : !wasRunning}
              onDelivery={viewOnly || wasRunning ? undefined : enterDelivery}
            />
          ) : (
            <StockRows state={state} />
          )
        }
      </LoadView>
    </div>
  )
})
