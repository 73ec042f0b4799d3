/*
 * Shows the entry of one day's sale: tabs for the sizes, the brands of the chosen size, and a foot
 * that leads from size to size and then saves. One SizeEntryState, made when the screen opens,
 * holds everything typed; Sizes, Lines and Foot only read it and call its methods, and as
 * observers they render again when it changes. Loading starts after the first render, so each part
 * has to cope with sizes, brands and draft arriving in any order. Saving runs from Foot through
 * the payment sheet to submit, and a sheet that comes back closes the screen with it.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { Virtualizer } from 'virtua'
import { paymentSheet } from '#classic/features/sales/sales-entry/screens.ts'
import { OptionBox } from '#classic/kit/controls/BvTile.tsx'
import { BvHeader, BvHeaderStat } from '#classic/kit/layout/BvHeader.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { withoutPrice } from '#data/sales/sale-entry/enteredItems.ts'
import { restoredWords } from '#data/sales/sale-entry/SaleDraft.ts'
import { totalOfItems } from '#data/sales/sale-entry/SaleRequest.ts'
import { spentWords } from '#data/sales/sale-entry/spentWords.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { BvButton } from '#kit/controls/Button.tsx'
import { BvSearchField } from '#kit/controls/SearchField.tsx'
import { BvSizeTabs } from '#kit/controls/Segment.tsx'
import { LastEntry, SureButton, useWritten } from '#kit/forms/SureForm.tsx'
import { StockIcon } from '#kit/icons.ts'
import { BvHint, BvNote } from '#kit/layout/FormText.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { ProgressBar } from '#kit/layout/ProgressBar.tsx'
import { BvKankaal } from '#kit/layout/Skeleton.tsx'
import { BvKhali } from '#kit/layout/StateView.tsx'
import { SumLine } from '#kit/layout/SumLine.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { LineCard2 } from './LineCard2.tsx'
import { SizeEntryState } from './SizeEntryState.ts'
import type { SizeEntryInput } from './screens.ts'
import styles from './sizeEntry.module.css'
import { sizeEntryTexts } from './texts/index.ts'

/**
 * A hint for the list about cards it hasn't measured yet, in pixels.
 */
const CARD_PX = 148

type Props = ScreenProps<SizeEntryInput, DailySalesRecord>

/** A day's sale, one size of bottles after the other. */
export default observer(function SaleEntryScreen({ close, ...input }: Props) {
  const app = useApp()
  const t = useTexts(sizeEntryTexts)
  const { date } = useDates()
  // Made once for as long as the screen is mounted: a later change of shop or day in the input
  // would not reach it.
  const [state] = useState(() => new SizeEntryState(app, input))
  // Saving on leaving is set up before loading begins, and its stop function runs when the screen
  // goes. Only a draft that was really found is told, for six seconds. A failed restore counts as
  // no draft inside load, so the entry still becomes ready.
  useEffect(() => {
    const stop = state.saveOnLeaving()
    const tell = (words: string) => SnackbarHelper.showInfo(words, 6000)
    void state.load().then((draft) => draft && tell(restoredWords(app, draft)))
    return stop
  }, [state, app])
  const { sizes, earlier, total, filledSizes, unlisted } = state
  // Stays 0 until the sizes are there, which keeps "0 of 0" out of the header.
  const count = sizes.value?.length ?? 0
  const before = earlier.value ?? []
  return (
    <Page
      look="bv"
      ownScroll
      testId="size-entry"
      top={
        <BvHeader
          title={t.title}
          subtitle={`${input.shopName} · ${date(input.day, 'EEE d MMM')}`}
          pill={t.draft}
          backTestId="size-back"
          onBack={close}
          stat={
            <BvHeaderStat
              label={t.runningTotal}
              value={formatExactRupees(total)}
              {...(count > 0 && { note: t.sizesFilled(filledSizes.size, count) })}
            />
          }
        />
      }
      bottom={<Foot state={state} close={close} />}
    >
      <div className={styles.above}>
        <LastEntry of={state.sale} />
        {before.length > 0 && (
          <BvNote
            kind="soft"
            testId="size-earlier"
            text={t.thereAlready(
              before.length,
              formatExactRupees(before.reduce((sum, { totalSales }) => sum + totalSales, 0)),
            )}
          />
        )}
        {unlisted.length > 0 && (
          <BvNote
            kind="amber"
            text={t.notListed(unlisted.map(({ productName, size }) => `${productName} ${size}`).join(', '))}
            {...(!state.locked && { action: t.takeOut, onAction: state.dropUnlisted })}
            testId="size-unlisted"
            actionTestId="size-drop"
          />
        )}
        <Sizes state={state} />
      </div>
      <Lines key={state.size} state={state} />
    </Page>
  )
})

interface Of {
  state: SizeEntryState
}

/**
 * A list with sizes wins over everything else, even over a later failure, so the tabs don't vanish
 * once they are there.
 */
const Sizes = observer(function Sizes({ state }: Of) {
  const t = useTexts(sizeEntryTexts)
  const app = useApp()
  const { sizes, size, filledSizes } = state
  if (sizes.value?.length)
    return <BvSizeTabs sizes={sizes.value} selected={size} done={filledSizes} onSelect={state.chooseSize} />
  // Also covers the moment before loading has begun. A loaded but empty list gets its own note;
  // with no list yet the bar runs, and so it does while a failed load is tried again.
  if (sizes.isLoading || !sizes.hasFailed) {
    return sizes.value ? (
      <BvNote kind="soft" text={t.noSizes} />
    ) : (
      <div className={styles.waiting}>
        <ProgressBar done={undefined} total={1} height={2} label={t.sizes} />
      </div>
    )
  }
  return (
    <BvNote
      kind="red"
      text={failureText(app.get(Bhasha), sizes.failure, t.sizesDidNotLoad)}
      action={t.tryAgain}
      onAction={state.loadSizes}
    />
  )
})

/**
 * The screen gives this the size as its key, so another size mounts it anew and the list starts
 * from the top. A failure shows in one of two places: above the list if some brands did load, or
 * in place of the list if none did.
 */
const Lines = observer(function Lines({ state }: Of) {
  const t = useTexts(sizeEntryTexts)
  const bhasha = useApp().get(Bhasha)
  // Lets the box at the end of the list put the cursor into the search, which is how brands beyond
  // the first ones shown are reached.
  const search = useRef<HTMLInputElement>(null)
  const { size, sizes, goods, lines, visible, hiddenCount, isReady } = state
  // The first page and the later pages fail separately; either one counts here.
  const hasFailed = goods.hasFailed || goods.hasMoreFailed
  const failure = hasFailed ? failureText(bhasha, goods.failure, t.brandsDidNotLoad) : undefined
  // Without a size there is nothing to list, and Sizes above already tells why.
  if (!size && !sizes.isLoading) return null
  // Brands come page by page and in no order of size. If 400 are loaded and none has this size,
  // the next page may still bring one, so "no brand" has to wait until loading ends. As soon as
  // one line is there, it is shown while the rest loads.
  const isWaiting = !isReady || !size || (lines.length === 0 && (goods.isLoading || goods.isLoadingMore))
  return (
    <>
      <div className={styles.search}>
        <BvSearchField
          ref={search}
          hint={t.findBrand}
          value={state.search}
          onChange={state.find}
          testId="size-search"
        />
        {failure && goods.value && (
          <BvNote
            kind="amber"
            text={failure}
            action={t.tryAgain}
            onAction={state.loadGoods}
            testId="size-part"
            actionTestId="size-more"
          />
        )}
      </div>
      <div className={styles.scroll}>
        {isWaiting ? (
          <BvKankaal rows={3} />
        ) : lines.length === 0 ? (
          <BvKhali
            icon={<StockIcon width={40} />}
            message={(!goods.value && failure) || t.noBrandOfSize}
            action={goods.value ? undefined : { label: t.tryAgain, onTap: state.loadGoods, testId: 'size-again' }}
          />
        ) : (
          <Virtualizer item={TappableRow} itemSize={CARD_PX}>
            {visible.map((product) => (
              <LineCard2 key={product.id} state={state} product={product} />
            ))}
            {!state.search && (
              <div className={styles.more}>
                <OptionBox
                  label={hiddenCount > 0 ? t.addBrandOf(hiddenCount) : t.addBrand}
                  testId="size-add"
                  onTap={() => search.current?.focus()}
                />
              </div>
            )}
          </Virtualizer>
        )}
      </div>
    </>
  )
})

/**
 * On sizes 180, 375 and 750 the button leads on from 180 and 375, and only 750 offers to save. A
 * locked saving brings the save button up on any size, so that an unsettled sale can be finished
 * from where he stands. With no sizes loaded there is no next one either, and a restored draft can
 * still be saved.
 */
const Foot = observer(function Foot({ state, close }: Of & Pick<Props, 'close'>) {
  const app = useApp()
  const t = useTexts(sizeEntryTexts)
  const { size, sizes, itemsOfSize, total, nextSize, sale } = state
  useWritten(sale.saving, close)
  // Bottles of the open size only, like the subtotal beside them: 3 of one brand and 2 of another
  // make 5. The amount on the save button is that of all sizes.
  const bottles = itemsOfSize.reduce((sum, { quantity }) => sum + quantity, 0)
  const hasSizes = Boolean(sizes.value?.length)
  const save = async () => {
    const yes = t.saveSale(formatExactRupees(total))
    const about = { total, yes, free: withoutPrice(state.items), spent: spentWords(app, sale.spent) }
    // A refused sale in which nothing was changed skips the question, and submit then sends the
    // payment that was confirmed before.
    const paid = state.asksPayment ? await open(paymentSheet, about) : undefined
    // The payment sheet was closed without saving: nothing is sent, and the numbers stay as typed.
    if (state.asksPayment && !paid) return
    const sheet = await state.submit(paid)
    // No sheet means that the sale isn't known to be saved. The screen stays open with its
    // numbers, so that it can be tried again.
    if (!sheet) return
    // Read only after submit, which counts the photos anew while it sends them.
    const { missingPhotos } = state
    const done = t.recorded(sheet.id.slice(0, 8), formatExactRupees(sheet.totalSales))
    if (missingPhotos === 0) SnackbarHelper.showSuccess(done)
    else SnackbarHelper.showWarning(`${done}. ${t.photosNotSent(missingPhotos)}`)
    // Whoever opened the screen gets the new sheet as its answer.
    close(sheet)
  }
  return (
    <PageFoot>
      {hasSizes && (
        <SumLine
          label={t.subtotal(sizeLabel(size), bottles)}
          amount={formatExactRupees(totalOfItems(itemsOfSize))}
          testId="size-subtotal"
        />
      )}
      {nextSize !== undefined && !sale.saving.locked ? (
        <>
          <BvButton label={t.nextSize} minHeight={54} testId="size-next" onTap={() => state.chooseSize(nextSize)} />
          <BvHint text={t.saveComesLast} />
        </>
      ) : (
        <>
          <SureButton
            of={sale.saving}
            look="bv"
            label={t.saveSale(formatExactRupees(total))}
            failed={t.refused}
            testId="size-save"
            onSave={state.isReady && total > 0 ? save : undefined}
          />
          {hasSizes && total <= 0 && <BvHint text={t.chooseBottles} />}
        </>
      )}
    </PageFoot>
  )
})
