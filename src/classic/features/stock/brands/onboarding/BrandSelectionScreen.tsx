/*
 * Lists brands in two parts: those the shop can still take, ticked with an opening stock, and
 * those it has, whose stock can be corrected. Ticks, typed figures, edits and the search live in
 * one SelectionState, which the head, the rows and the foot read as observers. The foot sends
 * additions and corrections by separate buttons and holds each back while the other is under way.
 * For a delivery the number boxes are left out, and a brand that isn't found can be added by hand.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { Virtualizer } from 'virtua'
import { NumberStepper } from '#classic/kit/controls/NumberStepper.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { type BrandRow, categoryOf, shownBrand } from '#data/stock/brands/catalogue.ts'
import { kindOf } from '#data/stock/products/goodsKind.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { AddIcon, BeerIcon, BottleIcon, CheckIcon, OpenIcon, RefreshIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { PullToRefresh } from '#kit/layout/PullToRefresh.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useBusy } from '#kit/stack/useLayer.ts'
import { useStill } from '#kit/touch/useStill.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { goodsKindName } from '#l10n/goods/goodsKindName.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { customBrandScreen, type SelectionInput } from '../screens.ts'
import { brandTexts } from '../texts/index.ts'
import styles from './onboarding.module.css'
import { SelectionState } from './SelectionState.ts'
import { updateNews } from './updateNews.ts'

/**
 * A first guess at the height of a row, used by the Virtualizer until the row is measured. Names
 * may wrap to a second line, so real rows can differ.
 */
const ROW_PX = 84

interface Of {
  state: SelectionState
}

/** Which brands the shop takes, with their opening stock, and what stands on its shelf of the others. */
export default observer(function BrandSelectionScreen({ close, ...input }: ScreenProps<SelectionInput, true>) {
  const t = useTexts(brandTexts)
  const app = useApp()
  // Made once per mount, so that a new render doesn't lose ticks and typed figures. Input that
  // changes later doesn't reach it.
  const [state] = useState(() => new SelectionState(app, input))
  // Loads the waiting corrections, which the rows of the shop's own brands look up with
  // `waitingFor`.
  useEffect(() => void state.figures.waiting.load(), [state])
  const { category, range, brands, forDelivery = false } = input
  const ranges = useTexts(sizeRangeTexts)
  const kinds = useTexts(goodsKindTexts)
  const { openingStock } = useTexts(stockTexts)
  const { stock } = useTexts(commonTexts)
  const place = useRef<HTMLDivElement>(null)
  const [isOpen, setOpen] = useState(true)
  const { available, inShop } = state
  /** A bill may name what no catalogue has. */
  const addOwn = async () => {
    // A custom brand screen left without an answer changes nothing here.
    if (!(await open(customBrandScreen))) return
    // With nothing ticked the new brand was all there was to do, so the screen closes and reports
    // it. With ticks, closing would lose them: the search is emptied instead, as it may hide the
    // new brand, and the list is loaded again.
    if (state.chosenCount === 0) return close(true)
    state.find('')
    await brands.load()
  }
  // Headings and rows are direct children of the Virtualizer, so that each is an item of its own
  // and only those near the view need to be drawn. Rows are keyed by variant, not by brand,
  // because a brand in two sizes makes two rows. Folding the shop's part removes its rows but
  // leaves its heading, which is the button to open it again.
  return (
    <Page
      ownScroll
      testId="brand-selection"
      top={<SectionScreenHeader title={t.selectBrands} onBack={close} />}
      bottom={<Foot state={state} onAdded={() => close(true)} />}
    >
      <Head
        state={state}
        label={`${rangeName(ranges, range)} ${goodsKindName(kinds, category)}`.trim()}
        forDelivery={forDelivery}
      />
      <PullToRefresh place={place} onRefresh={brands.load}>
        {available.length + inShop.length === 0 ? (
          <StateView
            text={t.noneFound}
            action={forDelivery ? { label: t.addCustom, testId: 'selection-custom', onTap: addOwn } : undefined}
          />
        ) : (
          <SureFields of={state.entry}>
            <div className={styles.rows}>
              <Virtualizer scrollRef={place} itemSize={ROW_PX} item={TappableRow}>
                {available.length > 0 && (
                  <h2 key="available">
                    {t.availableBrands} <Tag label={String(available.length)} />
                    {!forDelivery && <small>{openingStock}</small>}
                  </h2>
                )}
                {available.map((row) => (
                  <Available key={row.variant.id} state={state} row={row} hasBoxes={!forDelivery} />
                ))}
                {inShop.length > 0 && (
                  <Tap
                    key="in-shop"
                    className={styles.section}
                    aria-expanded={isOpen}
                    testId="selection-in-shop"
                    onTap={() => setOpen(!isOpen)}
                  >
                    {t.inYourShop} <Tag tone="good" label={String(inShop.length)} />
                    {isOpen && !forDelivery && <small>{stock}</small>}
                    <OpenIcon data-open={isOpen || undefined} />
                  </Tap>
                )}
                {isOpen &&
                  inShop.map((row) => <InShop key={row.variant.id} state={state} row={row} hasBoxes={!forDelivery} />)}
              </Virtualizer>
            </div>
          </SureFields>
        )}
      </PullToRefresh>
    </Page>
  )
})

const Head = observer(function Head({ state, label, forDelivery }: Of & { label: string; forDelivery: boolean }) {
  const t = useTexts(brandTexts)
  const common = useTexts(commonTexts)
  const { search, available, inShop, chosenCount, hasAll } = state
  const { haptics } = useApp().platform
  const all = () => {
    // What is to be ticked or cleared is decided in the state; `hasAll` only chooses the label of
    // the button.
    state.toggleAll()
    haptics.light()
  }
  // The label is trimmed where it is made, so it is empty if neither range nor category has a
  // name, and then the tag is left out. `state.find` is passed as a bare function and must stay
  // bound. Ticking all isn't offered for a delivery, where the user ticks what has come.
  return (
    <div className={styles.head}>
      {label && (
        <div>
          <Tag tone="good" label={label} />
        </div>
      )}
      <div className={styles.search}>
        <V2SearchField hint={t.searchBrands} value={search} testId="selection-search" onChange={state.find} />
        {!forDelivery && available.length > 0 && (
          <CustomButton kind="outlined" label={hasAll ? t.deselect : common.all} testId="selection-all" onTap={all} />
        )}
      </div>
      <p className={styles.counts} data-testid="selection-counts">
        {forDelivery ? t.tickDelivered : t.availableCount(available.length)}
        {inShop.length > 0 && <b>{` · ${t.addedCount(inShop.length)}`}</b>}
        {chosenCount > 0 && <Tag ink="var(--on-accent)" fill="var(--indigo)" label={t.selectedCount(chosenCount)} />}
      </p>
    </div>
  )
})

interface RowProps extends Of {
  row: BrandRow
  /** Whether bottles are entered here. */
  hasBoxes: boolean
}

/**
 * Tick and number box work on the same choice: going into the box already chooses the brand,
 * before a figure is typed. They stand side by side and not inside each other, so a tap on the
 * stepper doesn't also toggle the tick.
 */
const Available = observer(function Available({ state, row, hasBoxes }: RowProps) {
  const t = useTexts(brandTexts)
  const { haptics } = useApp().platform
  const { id } = row.variant
  const isChosen = state.isChosen(id)
  // The text as typed, which the box shows unchanged; the number made from it serves the steps. An
  // empty box counts as 0 there, since `Number('')` is 0.
  const opening = state.openingOf(id)
  return (
    <div className={styles.row} data-chosen={isChosen || undefined} data-testid={`select-${id}`}>
      <Tap
        className={styles.words}
        role="checkbox"
        aria-checked={isChosen}
        haptic="light"
        testId={`select-${id}-tick`}
        onTap={() => state.toggle(id)}
      >
        <Words row={row} isChosen={isChosen} />
      </Tap>
      {hasBoxes && (
        <NumberStepper
          value={Number(opening)}
          // Once more at 0 it isn't chosen any more.
          min={isChosen ? -1 : 0}
          size={40}
          typed={opening}
          label={t.openingOf(`${shownBrand(row.brand)} ${sizeLabel(row.variant.size)}`)}
          testId={`select-${id}-bottles`}
          onFocus={() => state.choose(id)}
          onType={(typed) => state.type(id, typed)}
          onChange={(bottles) => {
            haptics.selection()
            state.step(id, bottles)
          }}
        />
      )}
    </div>
  )
})

const InShop = observer(function InShop({ state, row, hasBoxes }: RowProps) {
  const t = useTexts(brandTexts)
  const older = useTexts(olderTexts)
  const { haptics } = useApp().platform
  const { notKnownYet } = useTexts(formTexts)
  const { variant } = row
  const stock = state.stockOf(variant)
  const isEdited = state.isEdited(variant.id)
  // Waiting figures are looked up by brand name and size, not by the variant's id. Only undefined
  // means that none waits: a waiting 0 is a real figure and must be shown, so the test below is
  // not for a falsy value.
  const asked = state.figures.waitingFor({ brandName: row.brand.name, size: variant.size })
  // Stock as the catalogue last gave it, not the figure in the box. If it is 10 and the user types
  // 12, the words still say 10 until the brands are loaded anew.
  const now = older.stockOf(String(variant.currentStock))
  // An open correction comes first: while its outcome isn't known, neither the current nor the
  // waiting figure is shown, as either could be wrong.
  return (
    <div className={styles.row} data-edited={isEdited || undefined} data-testid={`stock-${variant.id}`}>
      <span className={styles.words}>
        <Words row={row}>
          {state.figures.isOpen(variant.id) ? notKnownYet : asked === undefined ? now : `${now} · ${t.waits(asked)}`}
        </Words>
      </span>
      {hasBoxes && (
        <NumberStepper
          value={Number(stock)}
          size={40}
          typed={stock}
          {...(isEdited && { valueColor: 'var(--green-deep)' })}
          label={t.stockOf(`${shownBrand(row.brand)} ${sizeLabel(variant.size)}`)}
          testId={`stock-${variant.id}-bottles`}
          onType={(typed) => state.typeStock(variant, typed)}
          onChange={(bottles) => {
            haptics.selection()
            state.stepStock(variant, bottles)
          }}
        />
      )}
    </div>
  )
})

/**
 * `children` is a string and not a node, because it is joined with size and price into one line.
 */
interface WordsProps extends Pick<RowProps, 'row'> {
  isChosen?: boolean
  children?: string
}

function Words({ row: { brand, variant }, isChosen, children }: WordsProps) {
  const bottle = kindOf(categoryOf(brand) ?? '') === 'Beer' ? <BeerIcon /> : <BottleIcon />
  // `||` and not `??`, so that an empty address also falls back to the picture of the brand.
  const picture = variant.picture || brand.picture
  // False for an mrp of 0. The filter below drops it together with absent children, so that only
  // the size is left, without a stray dot.
  const price = variant.mrp > 0 && formatExactRupees(variant.mrp)
  // On a chosen row the tick takes the place of the picture. Otherwise the bottle stands in both
  // when there is no picture and when it can't be loaded.
  return (
    <>
      <span className={styles.picture}>
        {isChosen ? (
          <CheckIcon />
        ) : picture ? (
          <AuthNetworkImage url={picture} width={40} height={40} fit="cover" decodeWidth={80} error={bottle} />
        ) : (
          bottle
        )}
      </span>
      <span>
        <DisplayNameText
          text={shownBrand(brand)}
          boldStart={brand.boldStart}
          boldLength={brand.boldLength}
          base={{ fontWeight: 600 }}
          bold={{ fontWeight: 800 }}
          maxLines={2}
        />
        <small>{[sizeLabel(variant.size), price, children].filter(Boolean).join(' · ')}</small>
      </span>
    </>
  )
}

/**
 * Sends the two kinds of change, each with its own button and its own way of telling the outcome.
 * What the user has to read stays as `trouble` above the buttons; what merely happened goes to a
 * snackbar. The foot is gone when there is nothing to send and nothing to tell.
 */
const Foot = observer(function Foot({ state, onAdded }: Of & { onAdded: () => void }) {
  const t = useTexts(brandTexts)
  const app = useApp()
  const { configText } = app.get(Bhasha)
  const { notKnownYet, notSavedNoNetwork } = useTexts(formTexts)
  const [trouble, setTrouble] = useState('')
  const { chosenCount, editCount, entry, figures } = state
  // Adding and updating shut each other out: the update button has no action while brands are
  // being added, and the add button none while stock is being sent.
  const isAdding = entry.saving.state === 'saving'
  useBusy(figures.isAsking)
  // Once the stock is sent, the other button takes its place: a second tap would add brands.
  const isStill = useStill([...(editCount > 0 ? ['update'] : []), ...(chosenCount > 0 ? ['add'] : [])])
  // Must stay below the hooks, since React needs the same ones in every render. `trouble` keeps
  // the foot open even when nothing is chosen or edited any more; without it the message would
  // vanish along with the buttons.
  if (chosenCount === 0 && editCount === 0 && !trouble) return null
  const tellNoShop = () => SnackbarHelper.showError(configText('stock.no_shop'))
  const add = async () => {
    // Clears what the last attempt left, so that an old message doesn't stand beside a new
    // outcome.
    setTrouble('')
    if (!state.hasShop) return tellNoShop()
    const result = await state.add()
    // Without a result nothing is said here: the SureButton has the saving's state and the text
    // for a failure.
    if (!result) return
    const { onboardedProducts: added, errors, missing, others } = result
    // Either count is enough. With 0 products but 1 brand something was still added, and the error
    // for nothing added would be wrong.
    const hasAdded = added > 0 || result.onboardedBrands > 0
    if (!hasAdded) SnackbarHelper.showError(configText('inventory.onboarding_zero_added'), 5000)
    else SnackbarHelper.showSuccess(t.productsAdded(added))
    // Puts together what did not go as asked. With 2 missing, one error and 0 by others, the
    // filter drops the 0 and two texts are joined with a space.
    const left = [missing && t.notAdded(missing), ...errors, others && t.addedByOthers(others)].filter(Boolean)
    setTrouble(left.join(' '))
    // Closes only if something was added and there is nothing left to tell. Otherwise the screen
    // stays, so that the message can be read.
    if (hasAdded && left.length === 0) onAdded()
  }
  const update = async () => {
    setTrouble('')
    const ends = await state.updateStock()
    // No answer means that there is no shop to send to, the case that `add` tests beforehand with
    // `hasShop`.
    if (!ends) return tellNoShop()
    // An unknown outcome goes before one that wasn't sent. With 1 unknown and 2 not sent, only the
    // first message is shown, since that figure may or may not have been taken.
    if (ends.unknown > 0) setTrouble(notKnownYet)
    else if (ends.notSent > 0) setTrouble(notSavedNoNetwork)
    // The snackbar comes in addition to `trouble` and may be left out: an empty text shows none.
    const { text, isGood } = updateNews(t, ends)
    if (text) SnackbarHelper[isGood ? 'showSuccess' : 'showError'](text)
  }
  // `isOpen` compares the message itself, so it holds just for the unknown outcome and not for the
  // other texts that `trouble` can carry. Without a tap handler a button stays in its place but
  // does nothing, which keeps the layout still while something is being sent.
  return (
    <PageFoot>
      <FormError text={trouble} isOpen={trouble === notKnownYet} testId="selection-trouble" />
      <div className={styles.buttons}>
        {editCount > 0 && (
          <CustomButton
            accent="var(--green-deep)"
            icon={<RefreshIcon />}
            label={t.updateStock(editCount)}
            minHeight={54}
            busy={figures.isAsking}
            testId="selection-update"
            onTap={isStill && !isAdding ? update : undefined}
          />
        )}
        {chosenCount > 0 && (
          <SureButton
            of={entry.saving}
            accent="var(--indigo)"
            icon={<AddIcon />}
            label={t.addBrands(chosenCount)}
            failed={configText('inventory.onboarding_failed')}
            testId="selection-add"
            errorTestId="selection-error"
            onSave={isStill && !figures.isAsking ? add : undefined}
          />
        )}
      </div>
    </PageFoot>
  )
})
