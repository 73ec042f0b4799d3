/*
 * The form that asks for stock to be sent from one shop to another. The draft, with its shops,
 * day, lines and notes, lives in a TransferState, and the products come from a ProductProvider
 * made for this screen, loaded for whichever shop is the source. So the order matters: first a
 * source, then its products and stock, and only then lines. Sending is open once the state is
 * ready; when it works the screen closes with true, which tells the opener that there is a new
 * request.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { NumberStepper } from '#classic/kit/controls/NumberStepper.tsx'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { pickLoadedProduct } from '#classic/kit/pick/pickLoadedProduct.tsx'
import { showShopPicker } from '#classic/kit/pick/showShopPicker.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays } from '#core/time/businessDay.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { ALL_PRODUCTS } from '#data/stock/products/ProductService.ts'
import type { StockTransferLine } from '#data/stock/transfers/StockTransfer.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { AddIcon, DeleteIcon, SendIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { LoadFailed } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { StillRows, useIsStill } from '#kit/touch/StillRows.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { mostOf, TransferState } from './TransferState.ts'
import { transferTexts } from './texts/index.ts'
import styles from './transfers.module.css'

/**
 * How many days before the server's today the transfer may be dated.
 */
const DAYS_BACK = 90

export default observer(function StockTransferRequest({ close }: ScreenProps<object, true>) {
  const t = useTexts(transferTexts)
  const common = useTexts(commonTexts)
  const dates = useDates()
  const app = useApp()
  const { haptics } = app.platform
  const { shops, selectedShop, ensureLoaded } = app.get(ShopSelectionProvider)
  // Made in the initializer of useState, so one draft lasts as long as the screen. A bare `new` in
  // the body would begin an empty draft at each render.
  const [state] = useState(() => new TransferState(app))
  // The inventory's own would lose its filters.
  const [products] = useState(() => new ProductProvider(app))
  const { from, to, lines, notes, day, entry } = state
  // Undefined until the shops are loaded or one is selected; the effect below waits for that.
  const first = selectedShop ?? shops[0]
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const sendFrom = (shop: Shop) => {
    // Picking the same source again must not load its products a second time.
    if (shop.id === state.from?.id) return
    state.sendFrom(shop)
    // Not awaited: how the load goes is read further down from the flags of products.
    void products.loadProducts({ shopId: shop.id, limit: ALL_PRODUCTS })
  }
  // Only at the start: from then on it is chosen here.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once there is a shop
  useEffect(() => {
    // The check of state.from keeps a later change of the selected shop from replacing a source
    // that is already set.
    if (first && !state.from) sendFrom(first)
  }, [first])

  const pickFrom = async () => {
    const shop = await showShopPicker({ shops, currentId: from?.id })
    // Closing the picker without a choice gives no shop, and the source stays as it was. The other
    // pickers here treat it the same way.
    if (shop) sendFrom(shop)
  }
  const pickTo = async () => {
    // The source is left out, so it can't be picked as its own destination. With a single shop the
    // list is empty, and the picker has the noOtherShop text for that.
    const others = shops.filter(({ id }) => id !== from?.id)
    const shop = await showShopPicker({ shops: others, currentId: to?.id, none: t.noOtherShop })
    if (shop) state.sendTo(shop)
  }
  const pickDay = async () => {
    // Today comes from the server's clock, so a wrong date on the device doesn't shift the range.
    // It is read at each tap, which keeps the limit right if the form stays open past midnight.
    const { today } = app.get(ServerClock)
    const chosen = await pickDate({ title: t.transferDate, min: addDays(today, -DAYS_BACK), max: today, initial: day })
    if (chosen) state.day = chosen
  }
  const add = async () => {
    // Products that already have a line are left out, so a productId occurs once. The row keys and
    // the calls to remove and setQuantity, which name a line by that id alone, count on it.
    const picked = await pickLoadedProduct({ products, without: new Set(lines.map(({ productId }) => productId)) })
    // A line calls productName what the picked product calls name; the other fields go along with
    // the spread.
    if (picked) state.add({ ...picked, productName: picked.name })
  }
  const send = async () => {
    haptics.medium()
    // When sending fails, the form stays open with the draft, and the button can show the failure
    // from entry.saving.
    if (!(await state.send())) return
    SnackbarHelper.showSuccess(t.requested, 4000)
    close(true)
  }

  // Products and stock have a flag each, and both must have come to rest before a missing stock
  // can be judged a failure.
  const isLoading = products.isLoading || products.isStockLoading
  // Without the stock every product would seem to be sold out.
  const hasFailed = !isLoading && products.hasLoaded && (products.hasFailed || !products.stock)
  // hasLoaded is asked for by itself because hasFailed is also false before the first load, when
  // there is nothing to pick from yet.
  const canAdd = Boolean(from) && !isLoading && products.hasLoaded && !hasFailed
  // While the state isn't ready the button gets no handler, so an incomplete request can't be sent
  // from here.
  const foot = (
    <PageFoot>
      <SureButton
        of={entry.saving}
        icon={<SendIcon />}
        label={t.request}
        failed={t.notRequested}
        testId="request-send"
        errorTestId="request-error"
        onSave={state.isReady ? send : undefined}
      />
    </PageFoot>
  )
  // The shop fields can't be tapped until there are shops. The retry beside a failed product load
  // goes to the same provider, so the add button opens up once that works.
  return (
    <Page pad="16px" title={t.stockTransfer} onBack={close} bottom={foot} testId="transfer-request">
      <SureFields of={entry}>
        <PickField
          label={t.sourceShop}
          hint={t.chooseSource}
          value={from?.name}
          testId="request-from"
          onTap={shops.length > 0 ? pickFrom : undefined}
        />
        <PickField
          label={t.destinationShop}
          hint={t.chooseDestination}
          value={to?.name}
          testId="request-to"
          onTap={shops.length > 0 ? pickTo : undefined}
        />
        <PickField
          label={t.transferDate}
          hint={t.transferDate}
          value={dates.date(day, 'dd MMM yyyy')}
          testId="request-day"
          onTap={pickDay}
        />
        <h2 className={styles.title}>{t.items}</h2>
        {lines.length === 0 && <ListNote text={t.noItemsYet} />}
        <StillRows ids={lines.map(({ productId }) => productId)}>
          {lines.map((line) => (
            <Line key={line.productId} line={line} state={state} />
          ))}
        </StillRows>
        {hasFailed && (
          <LoadFailed
            failed={t.productsNotLoaded}
            retry={common.retry}
            why={products.failure && failureText(app.get(Bhasha), products.failure)}
            onRetry={() => products.refreshProducts()}
          />
        )}
        <CustomButton
          kind="outlined"
          label={t.addProduct}
          icon={<AddIcon />}
          busy={isLoading}
          testId="request-add"
          onTap={canAdd ? add : undefined}
        />
        <CustomTextField
          label={t.notesOptional}
          hint={t.notesHint}
          lines={6}
          value={notes}
          testId="request-notes"
          onChange={state.setNotes}
        />
      </SureFields>
    </Page>
  )
})

const Line = ({ line, state }: { line: StockTransferLine; state: TransferState }) => {
  const t = useTexts(transferTexts)
  const { productId, productName, size, available, quantity } = line
  // Comes from the StillRows around the lines. While they move, the remove button has no handler,
  // so a second tap doesn't hit the line that has slid into the place of the removed one.
  const isStill = useIsStill()
  // The one limit for this line, used by the stepper and by the warning alike.
  const most = mostOf(line)
  // Called with the typed digits. With a limit of 12, typing 15 shows a warning that names 12, and
  // the 15 still goes to setQuantity. An emptied field counts as 0, since Number('') is 0.
  const type = (digits: string) => {
    if (Number(digits) > most) SnackbarHelper.showWarning(t.onlySoMany(most), 4000)
    state.setQuantity(productId, Number(digits))
  }
  return (
    <Card pad={12} testId={`request-line-${productId}`}>
      <div className={styles.item}>
        <span>
          <b>{productName}</b>
          <span className={styles.soft}>{[size, t.available(available)].filter(Boolean).join(' · ')}</span>
        </span>
        <IconButton
          label={t.removeLine(productName)}
          icon={<DeleteIcon width={22} />}
          tone="var(--bad)"
          testId={`request-remove-${productId}`}
          onTap={isStill ? () => state.remove(productId) : undefined}
        />
      </div>
      <NumberStepper
        value={quantity}
        max={most}
        label={t.quantityOf(productName)}
        testId={`request-quantity-${productId}`}
        onChange={(wanted) => state.setQuantity(productId, wanted)}
        onType={type}
      />
    </Card>
  )
}
