/*
 * Draws the page on which a day's sale from register photos is begun. One `StartState` per mounted
 * screen holds the choice of kind, day, shop and size and the `work` opened for it. The cards,
 * chips and foot read that state as observers and hand taps back to its methods, which may swap
 * `work` for another sale. On mounting, the state is started first, and then the user may be asked
 * about a sale left behind. The rows are reached by submitting the photos, by the card for a begun
 * review or by opening a saved draft.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { showShopPicker } from '#classic/kit/pick/showShopPicker.tsx'
import { SaleDateCard } from '#classic/kit/sales/SaleDateCard.tsx'
import { SaleSizeChips } from '#classic/kit/sales/SaleSizeChips.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays } from '#core/time/businessDay.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import type { SaleWork } from '#data/sales/smart-sale/SaleWork.ts'
import { MOST_PHOTOS } from '#data/sales/smart-sale/SmartSaleService.ts'
import { soldSoFar, totalOf } from '#data/sales/smart-sale/soldRows.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Segment } from '#kit/controls/Segment.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { CameraIcon, GalleryIcon, ShopIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { askToGoOn } from './askToGoOn.tsx'
import { showRows, submitPhotos } from './readPages.tsx'
import { SalePhotos } from './SalePhotos.tsx'
import { SavedDrafts } from './SavedDrafts.tsx'
import { StartState } from './StartState.ts'
import { categoryName, stepName } from './saleWords.ts'
import styles from './smartSale.module.css'
import { smartSaleTexts } from './texts/index.ts'

/**
 * Counted back from today: on 2026-01-15 the earliest day that can be picked is 2025-01-15, and
 * the latest is today itself.
 */
const DAYS_BACK = 365

/** A day's sale from photos of the register: the photos, what was begun, and the way to the rows. */
export default observer(function SmartSaleScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  const { smartSale } = useTexts(salesTexts)
  const t = useTexts(smartSaleTexts)
  const { beer, category: categoryLabel } = useTexts(olderTexts)
  // `as const` keeps the two values literal, so that the picked one fits the `SaleCategory` which
  // `chooseCategory` takes.
  const categories = [
    { value: 'beer', label: beer, testId: 'smart-sale-beer' },
    { value: 'non_beer', label: t.notBeer, testId: 'smart-sale-non-beer' },
  ] as const
  // The initialiser runs for the first render and not on later ones. A plain `new StartState(app)`
  // here would set up another reaction on the day with each render, and nobody would stop it.
  const [state] = useState(() => new StartState(app))
  useEffect(() => {
    // The question has to wait for `start()`: it depends on the opened `work`, to leave out a
    // draft that is already in view. On unmounting, `leave` ends the state. It is handed over
    // bare, like the `onPick` handlers below, so these methods must work without being called on
    // their object.
    void state.start().then(() => askToGoOn(app, state))
    return state.leave
  }, [app, state])
  const { work, day, category } = state
  // Taken from `ServerClock` and not from the phone, so that once the server's time is known a
  // wrong phone clock can't move the range of days offered.
  const today = app.get(ServerClock).today
  const chooseDay = async () => {
    app.platform.haptics.selection()
    const chosen = await pickDate({ initial: day, min: addDays(today, -DAYS_BACK), max: today })
    // Closing the picker without a day leaves the choice as it was. Picking the same day again is
    // ignored by `chooseDay` itself.
    if (chosen) await state.chooseDay(chosen)
  }
  return (
    <Page
      work={work?.entered}
      pad="16px 16px 32px"
      title={smartSale}
      onBack={close}
      bottom={<Foot state={state} />}
      testId="smart-sale"
    >
      <div className={styles.sections}>
        {/* First: below the photos it would lie behind the foot, as if nothing had been read. */}
        {work?.hasRows && !work.isReading && <ContinueReview work={work} onTap={() => showRows(state, work)} />}
        <section className={shared.stack8}>
          <h2>{categoryLabel}</h2>
          <Segment look="v2" label={categoryLabel} items={categories} value={category} onPick={state.chooseCategory} />
        </section>
        <div>
          <SaleDateCard day={day} testId="smart-sale-day" onTap={chooseDay} />
          <ShopCard state={state} />
        </div>
        {category === 'non_beer' && <SaleSizeChips value={state.size} onPick={state.chooseSize} />}
        {work && work.photos.length > 0 && <SalePhotos state={state} work={work} />}
        <SavedDrafts
          drafts={state.otherDrafts}
          onOpen={async (draft) => {
            // `resume` gives undefined when a later choice has overtaken it or the screen was
            // left. The rows then stay closed, as they would belong to a sale that is not in view.
            const opened = await state.resume(draft)
            if (opened) await showRows(state, opened)
          }}
        />
      </div>
    </Page>
  )
})

/**
 * Shows the chosen shop and lets the user change it. The list comes from `ShopSelectionProvider`,
 * but the choice is kept in `state`, so choosing here changes this sale and does not write to the
 * provider.
 */
const ShopCard = observer(function ShopCard({ state }: { state: StartState }) {
  const app = useApp()
  const t = useTexts(smartSaleTexts)
  const { shops, isLoading } = app.get(ShopSelectionProvider)
  const choose = async () => {
    app.platform.haptics.selection()
    // With no shops there is nothing to pick from, so a warning takes the place of an empty
    // picker.
    if (shops.length === 0) return SnackbarHelper.showWarning(t.noShops)
    const shop = await showShopPicker({ shops, currentId: state.shop?.id })
    if (shop) await state.chooseShop(shop)
  }
  // The word of loading shows only while no shop is chosen. A shop already chosen keeps its name
  // on the card while the list is loading, and with neither the card asks for a tap.
  const name = isLoading && !state.shop ? t.loadingShops : (state.shop?.name ?? t.tapToSelectShop)
  return (
    <Card look="older" pad={12} radius={12} testId="smart-sale-shop" onTap={choose}>
      <Row inCard lead={<IconBox icon={<ShopIcon />} />} title={name} sub={t.selectedShop} chevron />
    </Card>
  )
})

/**
 * Leads back to rows that were already read. The page shows it only when the work has rows and is
 * not reading, so `soldSoFar` is not counted over a half-finished reading. The draft tag appears
 * once `isKept` says that the work is stored.
 */
const ContinueReview = observer(function ContinueReview({ work, onTap }: { work: SaleWork; onTap: () => unknown }) {
  const t = useTexts(smartSaleTexts)
  // The number of rows and the sum are both taken from this one list, so the two figures in the
  // line below belong together.
  const sold = soldSoFar(work)
  const total = formatWholeRupees(totalOf(sold))
  return (
    <Card look="older" pad={14} fill="var(--good-fill)" line="var(--good)" testId="smart-sale-continue" onTap={onTap}>
      <Row
        inCard
        title={t.continueReview}
        sub={t.aboutReview(sold.length, total, stepName(t, work.review))}
        side={work.isKept && <Tag tone="good" label={t.draftSaved} />}
        chevron
      />
    </Card>
  )
})

/**
 * Changes its shape with the number of photos. With none, scanning is the filled button and there
 * is nothing to submit; from the first photo on, submitting comes first and both ways to add are
 * outlined. At `MOST_PHOTOS` the ways to add disappear.
 */
const Foot = observer(function Foot({ state }: { state: StartState }) {
  const app = useApp()
  const t = useTexts(smartSaleTexts)
  const { date } = useDates()
  const { askSubmitImages } = useTexts(salesTexts)
  const { takePhoto } = useTexts(saleSheetTexts)
  const { fromGallery } = useTexts(cashTexts)
  const { gallery } = useTexts(photoTexts)
  // The two don't come together: while a sale is being opened the shop is already set and `work`
  // is still undefined. The line with the choice shows then, and the buttons below wait.
  const { work, shop } = state
  // Without a work this counts as no photos, so the submit button is absent until the sale has
  // been opened.
  const count = work?.photos.length ?? 0
  const isReading = work?.isReading ?? false
  // A photo needs a work to belong to, and the pages must stay as they are while they are being
  // read. Otherwise the two buttons get no `onTap`, and the submit button likewise has none during
  // reading, which prevents a second submission.
  const mayAdd = work !== undefined && !isReading
  const submit = () => submitPhotos(app, state, askSubmitImages)
  return (
    <PageFoot>
      {shop ? (
        <p className={styles.chosen} data-testid="smart-sale-chosen">
          {[categoryName(app, state.category), date(state.day, 'dd/MM'), shop.name, state.size]
            .filter(Boolean)
            .join(' • ')}
        </p>
      ) : (
        <p className={styles.missing}>{t.selectShopToGoOn}</p>
      )}
      <FormError text={work?.failure && failureText(app.get(Bhasha), work.failure)} testId="smart-sale-error" />
      {count > 0 && (
        <CustomButton
          icon={isReading && <Ring size={20} />}
          label={isReading ? (work?.progress ?? '') : t.submitPhotos(count)}
          testId="smart-sale-submit"
          onTap={isReading ? undefined : submit}
        />
      )}
      {count < MOST_PHOTOS && (
        <div className={styles.ways} data-more={count > 0 || undefined}>
          <CustomButton
            kind={count > 0 ? 'outlined' : 'filled'}
            icon={<CameraIcon />}
            label={count > 0 ? takePhoto : t.scan}
            testId="smart-sale-scan"
            onTap={mayAdd ? state.takePhoto : undefined}
          />
          <CustomButton
            kind="outlined"
            icon={<GalleryIcon />}
            label={count > 0 ? fromGallery : gallery}
            testId="smart-sale-gallery"
            onTap={mayAdd ? state.pickPhotos : undefined}
          />
        </div>
      )}
    </PageFoot>
  )
})
