/*
 * Lets the user enter a day's sales for one shop. The outer screen settles which shop and day are
 * meant and mounts an Entry for them; Entry owns a SaleEntryState, loads it, and hands it to the
 * filters, the product rows and the foot, which all read and change that one object. Changing the
 * shop mounts a new Entry, while changing the day goes through setDay on the same state. The
 * functions at the end run the dialogs and write their results back through the state.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { Virtualizer } from 'virtua'
import { quickSaleOCRScreen } from '#classic/features/sales/quick-sale/screens.ts'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { showShopPicker } from '#classic/kit/pick/showShopPicker.tsx'
import { pickTexts } from '#classic/kit/pick/texts/index.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { runsTheShop } from '#core/access/permissions.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { type DailySalesDraft, restoredWords } from '#data/sales/sale-entry/SaleDraft.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { registerScreen } from '#features/stock/register/screens.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { LastEntry } from '#kit/forms/SureForm.tsx'
import { CalendarIcon, CameraIcon, ShopIcon } from '#kit/icons.ts'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useLongPress } from '#kit/touch/useLongPress.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { datesOf, useDates } from '#l10n/dates/dates.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { EntryFilters } from './EntryFilters.tsx'
import { EntryFoot } from './EntryFoot.tsx'
import { ProductRow } from './ProductRow.tsx'
import { SaleEntryState } from './SaleEntryState.ts'
import styles from './salesEntry.module.css'
import type { EntryInput } from './screens.ts'
import { saleEntryTexts } from './texts/index.ts'

/**
 * The height the virtualizer reckons with for rows it hasn't measured yet. The filters and the
 * empty view are items of the same list, so it can't hold for each item.
 */
const ROW_PX = 67

/** Bottles sold on one day, typed by product. */
export default observer(function DailySalesEntryScreen({ close, ...input }: ScreenProps<EntryInput, 'submitted'>) {
  const t = useTexts(salesTexts)
  const { selectedShop, shops, ensureLoaded } = useApp().get(ShopSelectionProvider)
  // Kept out here because Entry is thrown away when the shop changes; a day held inside it would
  // be lost with it.
  const [day, keepDay] = useState(input.day)
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  // An edited sale stays with its own shop, whichever shop is selected at the moment.
  const shop = input.edited ? shops.find(({ id }) => id === input.edited?.shopId) : selectedShop
  // For an edited sale the id is known before the list of shops is there, so the entry can open at
  // once. Its name is then empty until the shop is found, and the line with the date leaves it
  // out.
  const shopId = input.edited?.shopId ?? shop?.id
  if (!shopId)
    return (
      <Page title={t.salesEntry} onBack={close}>
        <StateView icon={<ShopIcon />} title={t.selectShop} text={t.selectShopExplained} />
      </Page>
    )
  // Another shop is another entry, of the day that is in view.
  const entry = { shopId, shopName: shop?.name ?? '', input: { ...input, day }, keepDay, close }
  // The key makes React mount a new Entry for another shop. Without it the old SaleEntryState
  // would live on and go on working with the former shop's id.
  return <Entry key={shopId} {...entry} />
})

interface EntryProps {
  shopId: string
  shopName: string
  input: EntryInput
  keepDay: (day: IsoDay) => void
  close: (end?: 'submitted') => void
}

const Entry = observer(function Entry({ shopId, shopName, input, keepDay, close }: EntryProps) {
  const app = useApp()
  const { salesEntry } = useTexts(salesTexts)
  const t = useTexts(saleEntryTexts)
  const { retry } = useTexts(commonTexts)
  const { productsNotLoaded } = useTexts(pickTexts)
  const { enterOpeningStock } = useTexts(stockTexts)
  const { date } = useDates()
  // Made once per mount. A later change of the input prop, as after keepDay, doesn't reach this
  // state; only a new mount reads it.
  const [state] = useState(() => new SaleEntryState(app, shopId, input))
  useEffect(() => {
    // Set up before loading starts, and its answer is the effect's cleanup, so it is ended when
    // the entry unmounts, even if loading hasn't finished by then.
    const stop = state.saveOnLeaving()
    void state.load().then((draft) => tellOf(app, state, draft))
    return stop
  }, [state, app])
  const { sale, visible, hasFailed, billMissed } = state
  const list = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // The tile for the bill is in the filters at the top of the list, perhaps far out of view. The
    // effect depends on the number itself, so each further rise brings the list up again.
    if (billMissed > 0) list.current?.scrollTo({ top: 0 })
  }, [billMissed])
  const place = async () => {
    if (!state.locked) await choosePlace(app, state, keepDay)
  }
  // The register is awaited until it closes; only then are the goods loaded again, so that what
  // was entered there can appear in the list.
  const enterStock = async () => {
    await open(registerScreen, { shop: { id: shopId, name: shopName } })
    await state.loadGoods()
  }
  // Goes on the title, which also answers a plain tap: a tap chooses shop and date, a long press
  // asks to clear everything.
  const hold = useLongPress(() => void clearAll(app, state))
  return (
    <Page
      work={state.work}
      ownScroll
      testId="sales-entry"
      title={
        <Tap {...hold} testId="sale-place" onTap={place}>
          {salesEntry}
        </Tap>
      }
      onBack={close}
      backTestId="sale-back"
      actions={
        <IconButton
          label={t.quickSale}
          icon={<CameraIcon width={24} />}
          testId="sale-quick"
          onTap={() => open(quickSaleOCRScreen, { shopId })}
        />
      }
      bottom={<EntryFoot state={state} shopName={shopName} onSent={() => close('submitted')} onThere={close} />}
    >
      <Tap className={styles.place} testId="sale-day" onTap={place}>
        <CalendarIcon width={18} />
        {[shopName, date(sale.recordDate, 'dd MMM yyyy')].filter(Boolean).join(' · ')}
      </Tap>
      <div
        ref={list}
        className={styles.scroll}
        onScroll={({ currentTarget: { scrollTop, scrollHeight, clientHeight } }) =>
          state.scrolledTo(scrollTop, scrollHeight - clientHeight - scrollTop)
        }
      >
        <Virtualizer item={TappableRow} itemSize={ROW_PX}>
          <LastEntry of={sale} />
          <EntryFilters state={state} />
          {visible.map((product) => (
            <ProductRow key={product.id} state={state} product={product} />
          ))}
          {visible.length === 0 && state.step === '' && (
            <StateView
              kind={hasFailed ? 'loadError' : 'noData'}
              title={
                hasFailed ? failureText(app.get(Bhasha), state.goods.pages?.failure, productsNotLoaded) : t.noProducts
              }
              text={hasFailed ? undefined : t.noProductsInShop}
              action={
                hasFailed
                  ? { label: retry, onTap: state.loadGoods }
                  : state.goods.products.length === 0 && runsTheShop(app.get(AuthProvider).user?.role)
                    ? { label: enterOpeningStock, testId: 'sale-opening-stock', onTap: enterStock }
                    : undefined
              }
            />
          )}
        </Virtualizer>
      </div>
      {state.step && (
        <div className={styles.wait} role="status" data-testid="sale-wait">
          <Ring size={24} />
          <b>{state.step}</b>
          {t.pleaseWait}
        </div>
      )}
    </Page>
  )
})

/**
 * Called after the first load and again after each change of day. Both messages can apply at once,
 * for an edited sale that also has a draft.
 */
function tellOf(app: App, state: SaleEntryState, draft: DailySalesDraft | undefined) {
  const { edited } = state.sale
  const { editing } = app.get(Bhasha).of(saleEntryTexts)
  if (edited) SnackbarHelper.showInfo(editing(datesOf(app).date(edited.recordDate, 'dd MMM')), 2000)
  if (draft) SnackbarHelper.showInfo(restoredWords(app, draft), 6000)
}

async function choosePlace(app: App, state: SaleEntryState, keepDay: (day: IsoDay) => void) {
  const { shops, selectedShop, selectShop } = app.get(ShopSelectionProvider)
  const { recordDate, edited } = state.sale
  const words = app.get(Bhasha)
  const day = {
    value: 'day',
    label: words.of(olderTexts).date,
    sub: datesOf(app).date(recordDate, 'dd MMM yyyy'),
    testId: 'sale-pick-day',
  } as const
  const shop = {
    value: 'shop',
    label: words.of(commonTexts).shop,
    sub: selectedShop?.name ?? '',
    testId: 'sale-pick-shop',
  } as const
  // A sale being edited can move to another day but not to another shop.
  const options = edited ? [day] : [shop, day]
  const wanted = await choose<'shop' | 'day'>({ as: 'sheet', title: words.of(saleEntryTexts).shopAndDate, options })
  if (wanted === 'shop') {
    const picked = await showShopPicker({ shops, currentId: selectedShop?.id })
    if (!picked) return
    // The day has to be kept before the shop is selected, since selecting it mounts a new Entry
    // that starts from the kept day. If the screen was opened on the 3rd and moved to the 5th, the
    // next shop opens on the 5th; without this line it would fall back to the 3rd.
    keepDay(recordDate)
    selectShop(picked)
  }
  if (wanted === 'day') {
    // The latest day on offer is today by ServerClock, not by the phone's own date.
    const picked = await pickDate({
      initial: recordDate,
      min: '2020-01-01',
      max: app.get(ServerClock).today,
    })
    // The Entry stays mounted here. The state switches its day itself and answers a draft, if
    // there is one, which is told just as after the first load.
    if (picked) tellOf(app, state, await state.setDay(picked))
  }
}

async function clearAll(app: App, state: SaleEntryState) {
  if (state.locked) return
  const words = app.get(Bhasha)
  const t = words.of(saleEntryTexts)
  // Counts products, not bottles: quantities of 3, 0 and 12 give 2. An entry of zeros alone
  // therefore counts as nothing to clear.
  const count = [...state.quantities.values()].filter((quantity) => quantity > 0).length
  if (count === 0) return SnackbarHelper.showInfo(t.nothingToClear)
  const isSure = await confirm({
    title: t.askClearAll,
    text: t.clearExplained(count),
    yes: words.of(olderTexts).clearAll,
    danger: true,
  })
  // Nothing has been changed up to this point, so a no leaves the entry as it was.
  if (!isSure) return
  await state.clear()
  SnackbarHelper.showSuccess(t.allCleared)
}
