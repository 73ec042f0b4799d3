/*
 * Starts the entry of a day's sale: once a shop is chosen, it shows the day, the mode and a card
 * for each kind of goods. The chosen shop gets a SetupState of its own, which loads the goods and
 * the day's sheets and is handed down to the cards and on to the size screen. A tap on a card
 * leads to the sizes or straight to the entry form. When that ends in 'submitted', the day's
 * sheets are loaded again and the marks on the cards follow.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ifKnown } from '#classic/kit/goods/ifKnown.ts'
import { KindCard } from '#classic/kit/goods/KindCard.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckCircleIcon, ShopIcon } from '#kit/icons.ts'
import { CardSkeleton } from '#kit/layout/Skeleton.tsx'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { enterSale } from './enterSale.ts'
import { OnceSoldIsKnown } from './OnceSoldIsKnown.tsx'
import { SaleDayChoice } from './SaleDayChoice.tsx'
import { SetupState } from './SetupState.ts'
import styles from './salesEntry.module.css'
import { salesCapacityScreen } from './screens.ts'
import { saleEntryTexts } from './texts/index.ts'

/** The first step of a day's sale. */
export default observer(function SalesEntrySetupScreen({ close }: ScreenProps<object>) {
  const t = useTexts(salesTexts)
  const { liquorType } = useTexts(saleEntryTexts)
  const { selectedShop, ensureLoaded } = useApp().get(ShopSelectionProvider)
  // `void` drops the promise, since React would take what an effect returns for its clean-up. The
  // function itself is the dependency, so it has to stay the same one between renders.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  // The key matters: another shop mounts `Kinds` anew. Without it the state made for the first
  // shop would stay, with that shop's goods and sheets.
  return (
    <Page pad="16px" top={<SectionScreenHeader title={liquorType} subtitle={selectedShop?.name} onBack={close} />}>
      {selectedShop ? (
        <Kinds key={selectedShop.id} shopId={selectedShop.id} />
      ) : (
        <StateView icon={<ShopIcon />} title={t.selectShop} text={t.selectShopExplained} />
      )}
    </Page>
  )
})

const Kinds = observer(function Kinds({ shopId }: { shopId: string }) {
  const app = useApp()
  const t = useTexts(saleEntryTexts)
  const { date } = useDates()
  // Made in the initializer, so once for each mount; later renders don't build another state or
  // look at `shopId` again.
  const [state] = useState(() => new SetupState(app, shopId))
  // Here the return value is wanted: it is the disposer from `start`, and React calls it on
  // unmount to stop following the day.
  useEffect(() => state.start(), [state])
  return (
    <div className={styles.setup}>
      <SaleDayChoice state={state} />
      <p className={styles.day} data-testid="setup-day">
        {t.salesDate(date(state.day, 'dd MMM yyyy, EEEE'))}
      </p>
      {state.goods.hasLoaded ? (
        <OnceSoldIsKnown state={state}>
          <KindOfSale state={state} kind="English" />
          <KindOfSale state={state} kind="Beer" />
        </OnceSoldIsKnown>
      ) : (
        <CardSkeleton height={230} />
      )}
    </div>
  )
})

const KindOfSale = observer(function KindOfSale({ state, kind }: { state: SetupState; kind: SaleKind }) {
  const { haptics } = useApp().platform
  const t = useTexts(saleEntryTexts)
  const { beer, whisky } = useTexts(olderTexts)
  const { date } = useDates()
  // Counts bottles without a known size too, so a card can show stock although `statsOf` finds no
  // range.
  const { bottles, worth } = state.totalOf(kind)
  // Only 'full' marks the card as done. 'partial' adds a warning tag and leaves the rest as for an
  // open day.
  const submitted = state.stateOf(kind)
  const title = kind === 'Beer' ? beer : whisky
  const { stock } = state.goods
  const enter = async () => {
    haptics.selection()
    // Beer goes straight to the form. So does the other kind when no range has bottles, for the
    // size screen would be an empty list.
    const hasSizes = kind !== 'Beer' && state.statsOf(kind).length > 0
    const end = await (hasSizes ? open(salesCapacityScreen, { state, kind }) : enterSale(state, kind))
    // Both ways on can end in 'submitted'. Left otherwise, the size screen needs nothing here:
    // what it reloaded itself is in the same state.
    if (end === 'submitted') state.reload()
  }
  return (
    <KindCard
      kind={kind}
      isDone={submitted === 'full'}
      marks={
        <>
          {submitted === 'full' && (
            <b>
              <CheckCircleIcon width={28} />
              {t.submitted}
            </b>
          )}
          {submitted === 'partial' && <Tag tone="warn" label={t.partial} />}
          <Tag tone="good" label={date(state.day, 'dd MMM')} />
        </>
      }
      title={title}
      sub={t.kindExplained(title)}
      bottles={ifKnown({ stock }, t.inStock(bottles))}
      value={ifKnown({ stock }, formatWholeRupees(worth))}
      testId={`setup-${kind}`}
      onTap={enter}
    />
  )
})
