/*
 * Shows the catalogue under a search field and two filter sheets, and sends the chosen sizes to be
 * onboarded. The provider holds brands, selection and the state of the sending; `CatalogueFilters`
 * derives from its brands what is shown. Small observer components each read their part of the
 * two, so a letter typed doesn't draw the whole page. `onboard` asks, sends, and then closes the
 * page, tells of the failure, or leaves a button for another try.
 */
import { action, type ObservableSet, observable } from 'mobx'
import { observer } from 'mobx-react-lite'
import { type ReactNode, type RefObject, useDeferredValue, useEffect, useRef, useState } from 'react'
import { Virtualizer } from 'virtua'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { tell } from '#classic/kit/stack/tell.tsx'
import type { App } from '#core/App.ts'
import { BrandOnboardingProvider } from '#data/stock/brands/BrandOnboardingProvider.ts'
import { categoryEmoji } from '#data/stock/brands/catalogue.ts'
import { activeFilters } from '#data/stock/brands/catalogueFilter.ts'
import type { SaasBrand } from '#data/stock/brands/SaasBrand.ts'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { useSentWork } from '#kit/forms/SureForm.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import {
  AddIcon,
  CheckIcon,
  ErrorMarkIcon,
  FilterIcon,
  HiddenIcon,
  TuneIcon,
  VisibleIcon,
  WarningIcon,
} from '#kit/icons.ts'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { PullToRefresh } from '#kit/layout/PullToRefresh.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { brandTexts } from '../texts/index.ts'
import { showAdvancedFilters } from './AdvancedFilterSheet.tsx'
import { CatalogueFilters } from './CatalogueFilters.ts'
import styles from './catalogue.module.css'
import { ExpandableBrandCard } from './ExpandableBrandCard.tsx'
import { showQuickFilters } from './QuickFilterSheet.tsx'

/**
 * A first guess at the height of a closed card, for those that the list hasn't measured yet. An
 * open card is higher.
 */
const CARD_PX = 116

/**
 * The two belong together: `filters` must be made from this very provider, or the list would show
 * brands that the selection doesn't know.
 */
interface Of {
  provider: BrandOnboardingProvider
  filters: CatalogueFilters
}

/** All brands that there are. What is chosen here comes into the whole firm. */
export default observer(function BrandCatalogModernScreen({ close }: ScreenProps<object, true>) {
  const t = useTexts(brandTexts)
  const app = useApp()
  // Made in the initialiser, so one provider, and one set of filters over it, lasts as long as the
  // page is open.
  const [provider] = useState(() => new BrandOnboardingProvider(app))
  const [filters] = useState(() => new CatalogueFilters(provider))
  // `void` drops the promise: an effect may return only a function that cleans up.
  useEffect(() => void provider.loadBrands(), [provider])
  const { saving } = provider
  const isBusy = saving.state === 'saving'
  useBusy(isBusy)
  // Only the selection counts as work here; search text and filters aren't part of it.
  const work = useWork(() => ({ selected: [...provider.selected] }))
  useSentWork(work, saving)
  // It wasn't sent, or nobody knows: a button that says so takes the place of the other.
  const [isOpen, setOpen] = useState(false)
  // Both buttons come here, the floating one for the first try and the one in the foot for the
  // next.
  const onboard = async () => {
    // After an unknown end he has already said yes to this selection, so another try goes without
    // the question. In other states anything but a yes stops here, before something is sent.
    if (saving.state !== 'unknown' && !(await askFirst(app, provider))) return
    const end = await provider.onboardSelected()
    // Set after every end, not only after 'open'. When a later try ends in another way, the foot
    // goes and the floating button comes back.
    setOpen(end === 'open')
    if (end === 'failed') await tellFailure(app, provider.error)
    // Other ends keep the page and its selection as they are.
    if (end !== 'added') return
    // Without a result the message counts zeros, and the page closes all the same.
    const { onboardedBrands = 0, onboardedProducts = 0 } = provider.lastResult ?? {}
    SnackbarHelper.showSuccess(t.onboarded(onboardedBrands, onboardedProducts))
    // `true` tells the opener that something was added; going back closes without it.
    close(true)
  }
  // Read while drawing, so the observer draws the button's number anew with each change of the
  // selection.
  const { size } = provider.selected
  return (
    <Page
      ownScroll
      testId="brand-catalogue"
      title={t.brandCatalogs}
      onBack={close}
      actions={<AllFilters filters={filters} />}
      bottom={
        isOpen && (
          <PageFoot>
            <SureButton
              of={saving}
              label={t.onboard}
              testId="catalogue-again"
              errorTestId="catalogue-error"
              onSave={onboard}
            />
          </PageFoot>
        )
      }
    >
      <SearchRow filters={filters} />
      <StatusRow filters={filters} isKnown={provider.list.value !== undefined} />
      <Brands provider={provider} filters={filters} />
      {!isOpen && provider.brands.length > 0 && (
        <ModernFAB
          label={size > 0 ? t.onboardSome(size) : t.onboard}
          icon={<AddIcon />}
          busy={isBusy}
          testId="catalogue-onboard"
          onTap={onboard}
        />
      )}
    </Page>
  )
})

/**
 * True only after a yes. It looks through all brands, not just those that the filters show, so a
 * size chosen before a search is still counted in the question.
 */
async function askFirst(app: App, { selected, brands }: BrandOnboardingProvider): Promise<boolean | undefined> {
  // No hook can be used outside a component, so the texts come from the app.
  const t = app.get(Bhasha).of(brandTexts)
  if (selected.size > 0) {
    // One size is enough: the box before the brand waits for all.
    const chosen = brands.filter(({ variants }) => variants.some(({ id }) => selected.has(id)))
    // The question names both numbers: two sizes of one brand and one of another are 2 brands and
    // 3 sizes.
    return confirm({
      title: t.askOnboard,
      text: t.aboutToOnboard(chosen.length, selected.size),
      yes: t.onboard,
      yesTestId: 'catalogue-yes',
      noTestId: 'catalogue-no',
    })
  }
  SnackbarHelper.showError(t.chooseSize)
  // With nothing chosen there is no question, only the hint, and `onboard` ends.
  return false
}

/**
 * An empty error gets the text for an unknown one. The promise is returned so that `onboard` waits
 * for it.
 */
const tellFailure = (app: App, error: string) => {
  const t = app.get(Bhasha).of(brandTexts)
  return tell(
    t.onboardingFailed,
    <>
      <b>{t.whatPrevented}</b>
      <p className={styles.failure}>{error || t.unknownError}</p>
      <b>{t.possibleReasons}</b>
      <span>{[t.reasonIncomplete, t.reasonMissing, t.reasonServer].map((reason) => `• ${reason}`).join('\n')}</span>
      <p className={styles.note}>{t.askSupport}</p>
    </>,
    { icon: <ErrorMarkIcon className={styles.bad} />, testId: 'catalogue-failed' },
  )
}

const AllFilters = observer(function AllFilters({ filters }: { filters: CatalogueFilters }) {
  const t = useTexts(brandTexts)
  // Counts what filters now, wherever it was set, so a category from the small sheet shows here as
  // well.
  const count = activeFilters(filters.current)
  const show = async () => {
    // Everything is read at the tap, so the sheet starts from the filters of that moment. Names
    // serve as ids, because the filter's sets hold names.
    const config = await showAdvancedFilters({
      initial: filters.current,
      categories: filters.categories.map(({ name }) => ({ id: name, label: name, mark: categoryEmoji(name) })),
      subcategories: filters.subcategories.map((name) => ({ id: name, label: name })),
      sizes: filters.allSizes,
    })
    // A sheet that was closed without applying gives undefined, and the filters stay.
    if (config) filters.apply(config)
  }
  return (
    <IconButton
      label={t.allFilters}
      icon={<Counted count={count} icon={<TuneIcon width={26} />} />}
      tone={count > 0 ? 'var(--accent)' : 'var(--ink-soft)'}
      testId="catalogue-filters"
      onTap={show}
    />
  )
})

const Counted = ({ count, icon }: { count: number; icon: ReactNode }) => (
  <span className={styles.counted}>
    {icon}
    <CountBadge n={count} fill="var(--accent)" />
  </span>
)

const SearchRow = observer(function SearchRow({ filters }: { filters: CatalogueFilters }) {
  const t = useTexts(brandTexts)
  // `quickCount` leaves out what only the large sheet can set. `search` is handed on without its
  // object, so it must stay bound to `filters`.
  const { query, quickCount, search } = filters
  return (
    <div className={styles.search}>
      <V2SearchField hint={t.searchBrands} value={query} testId="catalogue-search" onChange={search} />
      <span data-active={quickCount > 0 || undefined}>
        <IconButton
          label={t.filters}
          icon={<Counted count={quickCount} icon={<FilterIcon width={24} />} />}
          tone={quickCount > 0 ? 'var(--accent)' : undefined}
          testId="catalogue-quick"
          onTap={() => showQuickFilters(filters)}
        />
      </span>
    </div>
  )
})

/**
 * `isKnown` holds the counts back until a list has come; before that they would claim 0 added and
 * 0 remaining.
 */
const StatusRow = observer(function StatusRow({ filters, isKnown }: { filters: CatalogueFilters; isKnown: boolean }) {
  const t = useTexts(brandTexts)
  const { hideAdded, addedCount, remainingCount, toggleAdded } = filters
  // The eye shows how it is now, while the chip's label says what a tap will do.
  const Eye = hideAdded ? HiddenIcon : VisibleIcon
  return (
    <div className={styles.status}>
      <Chip
        label={hideAdded ? t.showAdded : t.hideAdded}
        mark={<Eye />}
        selected={hideAdded}
        testId="catalogue-hide"
        onTap={toggleAdded}
      />
      {isKnown && (
        <span data-testid="catalogue-counts">
          <Tag tone="good" icon={<CheckIcon />} label={t.addedTag(addedCount)} />
          {t.remaining(remainingCount)}
        </span>
      )}
    </div>
  )
})

const Brands = observer(function Brands({ provider, filters }: Of) {
  const t = useTexts(brandTexts)
  const common = useTexts(commonTexts)
  // The element that scrolls. The pull to refresh and the virtual list must get the same one.
  const place = useRef<HTMLDivElement>(null)
  // The letter that was typed shows first.
  const shown = useDeferredValue(filters.shown)
  // An empty result has two meanings: if there are brands the filters hide them all, otherwise the
  // catalogue itself is empty.
  return (
    <PullToRefresh place={place} onRefresh={provider.loadBrands}>
      <LoadView of={provider.list} failed={t.notLoaded} saysWhy retry={common.retry} icon={<WarningIcon width={64} />}>
        {() =>
          shown.length > 0 ? (
            <Cards shown={shown} provider={provider} place={place} />
          ) : provider.brands.length > 0 ? (
            <StateView icon="🔍" title={t.noneFound} text={t.tryOtherFilters} />
          ) : (
            <StateView icon="🔍" title={t.noneAvailable} text={t.noneInCatalog} />
          )
        }
      </LoadView>
    </PullToRefresh>
  )
})

interface CardsProps {
  shown: readonly SaasBrand[]
  provider: BrandOnboardingProvider
  place: RefObject<HTMLDivElement | null>
}

/**
 * When a search finds nothing this component goes, and with it the memory of which cards were
 * open.
 */
const Cards = observer(function Cards({ shown, provider, place }: CardsProps) {
  // A card that scrolls away and comes back is as it was.
  const [open] = useState(() => observable.set<string>())
  // Only cards near the visible part exist. The scrolling element lies outside, so it is passed as
  // a ref.
  return (
    <div className={styles.cards}>
      <Virtualizer scrollRef={place} itemSize={CARD_PX} item={TappableRow} data={shown}>
        {(brand) => <BrandCard key={brand.id} brand={brand} provider={provider} open={open} />}
      </Virtualizer>
    </div>
  )
})

interface BrandCardProps extends Pick<CardsProps, 'provider'> {
  brand: SaasBrand
  /** The ids of those that show their sizes. */
  open: ObservableSet<string>
}

/** While somebody searches, only cards that come anew are drawn. */
const BrandCard = observer(function BrandCard({ brand, provider, open }: BrandCardProps) {
  // `chosenBrands` is searched by identity, so `brand` must be the provider's own object and not a
  // copy.
  const { selected, chosenBrands, toggleBrand, toggleVariant } = provider
  // `delete` returns true if the id was there, and then the card is closed; otherwise the id is
  // added and it opens. The action is needed because this changes an observable set outside a
  // store's method.
  const toggle = action(() => {
    if (!open.delete(brand.id)) open.add(brand.id)
  })
  return (
    <ExpandableBrandCard
      brand={brand}
      isChosen={chosenBrands.includes(brand)}
      selected={selected}
      isOpen={open.has(brand.id)}
      onOpen={toggle}
      onBrand={() => toggleBrand(brand)}
      onVariant={(variantId) => toggleVariant(brand, variantId)}
    />
  )
})
