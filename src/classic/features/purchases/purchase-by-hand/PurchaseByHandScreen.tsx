/*
 * Lets the user count a delivery product by product, then hands the count on to be summed up and
 * sent. One QuantityState, made when the screen opens, is shared by the rows, the block above them
 * and the foot, so a step in a row shows in the totals without passing through the screen. Search
 * and size range narrow the visible products, which are drawn in a virtual list with headings
 * between groups. The foot opens the summary once there are both counted lines and a photo of the
 * bill, and a submitted summary closes this screen too.
 */
import { observer } from 'mobx-react-lite'
import { useDeferredValue, useEffect, useState } from 'react'
import { Virtualizer } from 'virtua'
import { deliveredBrandsScreen } from '#classic/features/stock/brands/screens.ts'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { draftAge } from '#data/sales/sale-entry/SaleDraft.ts'
import { kindOf } from '#data/stock/products/goodsKind.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { LastEntry, useKeptEntry, useSentWork } from '#kit/forms/SureForm.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { BellIcon, CameraIcon, NothingFoundIcon, SparkleIcon, TuneIcon, WarningIcon } from '#kit/icons.ts'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { ProgressBar } from '#kit/layout/ProgressBar.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { TopBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { askForPhotos } from './askForPhotos.tsx'
import { BillPhotos } from './BillPhotos.tsx'
import { ProductRow } from './ProductRow.tsx'
import { MOST_BILL_PHOTOS } from './photosOfBill.ts'
import styles from './purchaseByHand.module.css'
import { headingOf, QuantityState } from './QuantityState.ts'
import { type ByHandInput, purchaseSummaryScreen } from './screens.ts'
import { countTexts } from './texts/index.ts'

/**
 * Height in pixels given to the virtual list as its guess for items it has not measured yet.
 * Headings and the block above are of other heights; they are measured once drawn. Keep it near
 * the real height of a product row, or the scrollbar jumps while scrolling.
 */
const ROW_PX = 147
/**
 * Stands for "no range" among the chips only, since a chip needs a value. The state knows no range
 * as undefined, so the chips' onPick turns this back before calling chooseRange.
 */
const ALL = ''

type Props = ScreenProps<ByHandInput, 'submitted'>

/** A delivery, counted down the list of products. */
export default observer(function PurchaseByHandScreen({ close, ...input }: Props) {
  const app = useApp()
  // Built in the initializer so that it lives as long as the screen. Input that changes on a later
  // render does not reach it; building it in the render body would lose the count at the next
  // redraw.
  const [state] = useState(() => new QuantityState(app, input))
  // Used by the opening effect and by both buttons in the list. The goods are loaded again after
  // the other screen closes, however it was closed, because its result isn't looked at.
  const addBrands = async () => {
    await open(deliveredBrandsScreen, { kind: kindOf(input.category) })
    await state.loadGoods()
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: once
  useEffect(() => {
    // Loaded ahead: a long count outlasts many a line.
    purchaseSummaryScreen.screen.load().catch(() => {})
    // A new shop has nothing to count yet.
    if (state.products.length === 0 && !input.quantities) void addBrands()
  }, [])
  // The same entry serves the two hooks, the notices below and the foot, so they agree on whether
  // something is being sent.
  const { entry } = state
  useSentWork(entry.work, entry.saving)
  useKeptEntry(entry)
  useEffect(() => {
    // Looked up at the moment of showing, not when the effect starts: the waits below may be long
    // enough for the language to change.
    const texts = () => app.get(Bhasha).of(countTexts)
    const begin = async () => {
      // Must come before lyingSince is read, as that tells of an earlier draft only once the entry
      // is ready.
      await entry.ready
      const { lyingSince: savedAt } = entry
      // A locked count gets no word about a restored draft, since its fields can't be edited.
      if (savedAt && !state.isLocked) {
        SnackbarHelper.showInfo(texts().draftRestored(draftAge(app, { savedAt }, app.platform.clock.now())), 6000)
      }
      // Runs whether or not a draft was restored, and after that notice, so a warning about
      // missing products comes second.
      const missing = await state.findMissing()
      if (missing > 0) SnackbarHelper.showWarning(texts().missingInList(missing))
    }
    void begin()
  }, [state, app, entry])
  // The letter that was typed shows first.
  const visible = useDeferredValue(state.visible)
  // From here on the list is drawn from the deferred products, while the search field and the foot
  // read the state directly. Headings, rows and the empty view must share this one value, or they
  // would disagree for a moment.
  const t = useTexts(countTexts)
  const { beer, brandOnboarding } = useTexts(olderTexts)
  const { date } = useDates()
  // Everything but exactly 'Beer' is titled as spirits, a missing category too.
  const kind = input.category === 'Beer' ? beer : t.spirits
  return (
    <Page
      ownScroll
      testId="buy-entry"
      top={
        <TopBar
          look="older"
          title={t.purchaseEntry}
          subtitle={`${kind} • ${date(state.day, 'dd MMM yyyy')}`}
          backTestId="buy-back"
          onBack={close}
          actions={<BellIcon className={styles.bell} />}
        />
      }
      bottom={<Foot state={state} onSent={() => close('submitted')} />}
    >
      <fieldset className={styles.fields} disabled={state.isLocked}>
        <div className={styles.scroll} data-testid="buy-list">
          <Virtualizer item={TappableRow} itemSize={ROW_PX}>
            <Above state={state} />
            {visible.flatMap((product, at) => [
              ...(state.isGrouped && isFirstOfGroup(visible, at)
                ? [<Heading key={`over ${product.id}`} of={product} />]
                : []),
              <ProductRow key={product.id} state={state} product={product} />,
            ])}
            {visible.length === 0 && (
              <StateView
                icon={<NothingFoundIcon width={48} />}
                text={t.noProducts}
                action={{ label: brandOnboarding, testId: 'buy-add-brands', onTap: addBrands }}
              />
            )}
            {/* A bill names new goods among the known ones, too. */}
            {visible.length > 0 && (
              <CustomButton kind="text" label={brandOnboarding} testId="buy-add-more-brands" onTap={addBrands} />
            )}
          </Virtualizer>
        </div>
      </fieldset>
    </Page>
  )
})

/**
 * Looks only at the neighbour before, so the list must come sorted by purchasePriority. Priorities
 * 1, 1, 2 give headings at places 0 and 2; 1, 2, 1 would give three, with the first group's
 * heading repeated. It is asked only while the state says the list is grouped.
 */
const isFirstOfGroup = (products: readonly Product[], at: number): boolean =>
  at === 0 || products[at]?.purchasePriority !== products[at - 1]?.purchasePriority

function Heading({ of }: { of: Product }) {
  // headingOf answers with a key into these texts. One of the headings lives in the older texts,
  // so it is merged in here to let a single lookup serve them all.
  const t = { ...useTexts(countTexts), inStock: useTexts(olderTexts).inStock }
  const heading = headingOf(of)
  return (
    <h2 className={styles.heading} data-other={heading === 'otherProducts' || undefined}>
      {t[heading]}
    </h2>
  )
}

interface Of {
  state: QuantityState
}

/** What stands above the products: the search, the sizes and the bill. */
const Above = observer(function Above({ state }: Of) {
  const t = useTexts(countTexts)
  const { size, clearFilters } = useTexts(olderTexts)
  const { notKnownYet } = useTexts(formTexts)
  const { all } = useTexts(commonTexts)
  const sizes = useTexts(sizeRangeTexts)
  // Read here, during render, so that this block follows the state by itself and the screen
  // needn't redraw for it.
  const { search, range, ranges, areRangesShown, isNarrowed, photos, visible } = state
  // The chip's value is the range's own label, while what is shown is its translated name with the
  // number of products, as in "name (12)". Test ids use the order, which doesn't depend on the
  // language. Picking the chosen chip again drops the range, just as the first chip does.
  const chips = [
    { value: ALL, label: all, testId: 'buy-range-all' },
    ...ranges.map(({ label, count, order }) => ({
      value: label,
      label: `${rangeName(sizes, label)} (${count})`,
      testId: `buy-range-${order}`,
    })),
  ]
  // Counts the photos on show. Adding and removing work from state.wantedPhotos instead, which
  // also holds those not showing yet.
  const count = photos.length
  return (
    <div className={styles.above}>
      <LastEntry of={state.entry} />
      {state.entry.saving.state === 'unknown' && (
        <Strip tone="warn" icon={<WarningIcon />}>
          {notKnownYet}
        </Strip>
      )}
      <div className={styles.search}>
        <V2SearchField hint={t.searchProducts} value={search} onChange={state.find} testId="buy-search" />
        <IconButton
          label={t.sizes}
          icon={<TuneIcon width={24} />}
          {...(range !== undefined && { tone: 'var(--blue)' })}
          aria-expanded={areRangesShown}
          testId="buy-ranges"
          onTap={() => state.showRanges(!areRangesShown)}
        />
      </div>
      {areRangesShown && ranges.length > 0 && (
        <ChoiceChips
          scroll
          label={size}
          items={chips}
          value={range ?? ALL}
          onPick={(picked) => state.chooseRange(picked === range || picked === ALL ? undefined : picked)}
        />
      )}
      <p className={styles.shown}>
        <span data-testid="buy-count">
          <b>{t.shown(visible.length)}</b>
        </span>
        {isNarrowed && (
          <Tap testId="buy-clear" onTap={state.showAll}>
            {clearFilters}
          </Tap>
        )}
      </p>
      <BillPhotos
        photos={photos}
        wanted={state.wantedPhotos}
        title={count === 0 ? t.uploadBill : t.billAttached(count)}
        text={count === 0 ? t.attachBill : t.tapToAdd(count, MOST_BILL_PHOTOS)}
        question={t.addBillImage}
        testId="buy-bill"
        onChange={state.isLocked ? undefined : state.setPhotos}
      />
      {state.input.quantities && (
        <Strip tone="good" icon={<SparkleIcon />}>
          {t.filledByAi}
        </Strip>
      )}
    </div>
  )
})

/** Apart from the list: each digit changes it. */
const Foot = observer(function Foot({ state, onSent }: Of & { onSent: () => void }) {
  const app = useApp()
  const t = useTexts(countTexts)
  const older = useTexts(olderTexts)
  const { entries, total, photos, visible, isLocked, entry } = state
  // The number of lines with an entry, not of bottles: two products with 12 bottles each make 2.
  // The bar's total is held at 1 or more, so an empty list doesn't give it a zero to divide by.
  const filled = entries.length
  // Reached in two ways: with at least one line and one photo, or at any time while locked, so
  // that a sending already begun can be looked at again. With 3 lines and no photo the button is
  // off and the one asking for the bill shows instead.
  const review = async () => {
    app.platform.haptics.medium()
    // The summary's state is made anew at each tap, so it starts from the present count. Leaving
    // the summary without submitting keeps this screen open.
    const end = await open(purchaseSummaryScreen, { state: state.toSummary() })
    // Or he has said that the books have it already.
    if (end === 'submitted' || entry.saving.there) onSent()
  }
  // wantedPhotos is passed as a function, so the list is read when it is needed and not when the
  // button is tapped. No answer leaves the photos as they are.
  const addBill = async () => {
    const all = await askForPhotos(app, t.addBillImage, state.wantedPhotos)
    if (all) await state.setPhotos(all)
  }
  const reviewing = t.reviewOf(older.items(filled), formatWholeRupees(total))
  return (
    <PageFoot>
      <div className={styles.progress}>
        <ProgressBar
          done={filled}
          total={Math.max(1, visible.length)}
          height={6}
          color={filled > 0 ? 'var(--blue)' : 'var(--outline)'}
          label={t.filled}
        />
        <small data-testid="buy-filled">{`${filled}/${visible.length}`}</small>
      </div>
      {/* Whoever has counted a long delivery stands far below the bill's own place. */}
      {filled > 0 && photos.length === 0 && (
        <CustomButton
          kind="text"
          accent="var(--orange-deep)"
          icon={<CameraIcon />}
          label={t.needsBill}
          testId="buy-needs-bill"
          onTap={addBill}
        />
      )}
      <CustomButton
        minHeight={52}
        label={filled === 0 ? t.review : reviewing}
        testId="buy-review"
        onTap={isLocked || (filled > 0 && photos.length > 0) ? review : undefined}
      />
    </PageFoot>
  )
})
