/*
 * Takes a shop's opening stock from the choice of goods to the reviewed rows, one step at a time.
 * The outer component holds back until a shop is selected and then hands it to the inner one,
 * which makes a single `StockSetupState` for it. That state owns the step, and this code draws
 * whichever step it names. Closing with `true` tells the opener that the rows are with the team or
 * will get there; leaving early goes through `leaveSetup`.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { ShopIcon } from '#kit/icons.ts'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack, useBusy } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ANY } from './choices.ts'
import { leaveSetup } from './leaveSetup.ts'
import { resumeSetup } from './resumeSetup.tsx'
import { ReviewStep } from './review/ReviewStep.tsx'
import { type SetupStep, type StockSetupInput, StockSetupState } from './StockSetupState.ts'
import { ColumnStep } from './steps/ColumnStep.tsx'
import { Queued, SentToTeam } from './steps/EndSteps.tsx'
import { KindStep } from './steps/KindStep.tsx'
import { PagesStep, ReadButton } from './steps/PagesStep.tsx'
import { ReadingStep } from './steps/ReadingStep.tsx'
import { SizeStep } from './steps/SizeStep.tsx'
import { stockSetupTexts } from './texts/index.ts'

type Props = ScreenProps<StockSetupInput, true>

/** Waits for the shop, and stays with it. */
export default observer(function AiStockSetupScreen(props: Props) {
  const t = useTexts(stockSetupTexts)
  const { configText } = useApp().get(Bhasha)
  const { selectedShop, ensureLoaded } = useApp().get(ShopSelectionProvider)
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const [shop, setShop] = useState(selectedShop)
  // Set during the render, so React draws again at once with the shop. The check for `!shop` ends
  // the repetition, and keeps a shop selected later from replacing the first.
  if (!shop && selectedShop) setShop(selectedShop)
  if (shop) return <Setup {...props} shop={shop} />
  return (
    <Page top={<SectionScreenHeader title={t.aiStockSetup} onBack={() => props.close()} />}>
      <StateView icon={<ShopIcon />} title={configText('stock.no_shop')} />
    </Page>
  )
})

/**
 * `satisfies` makes a new step without a title a type error, while `as const` keeps the exact keys
 * with which `t` is read.
 */
const TITLES = {
  kind: 'typeOfLiquor',
  size: 'typeOfCapacity',
  column: 'stockColumn',
  photos: 'aiStockSetup',
  reading: 'aiStockSetup',
  review: 'reviewAndEdit',
  sent: 'reviewAndEdit',
  queued: 'reviewAndEdit',
} as const satisfies Readonly<Record<SetupStep, string>>

const Setup = observer(function Setup({ shop, close, ...input }: Props & { shop: Shop }) {
  const t = useTexts(stockSetupTexts)
  const app = useApp()
  const { addRegister, checkRegister } = useTexts(stockTexts)
  // The initializer runs for the first render; input that changes later doesn't reach the state.
  const [state] = useState(() => new StockSetupState(app, shop, input))
  useEffect(() => {
    // `start` comes first, so that the goods are being loaded when a resumed reading needs them
    // for its rows. Its answer is the cleanup: it stops the waiting and lets go of the pages.
    const stop = state.start()
    void resumeSetup(app, state)
    return stop
  }, [app, state])
  const { step, review, upload, choices, sending } = state
  useBusy(sending.busy || upload?.sending.busy || review?.entry.saving.state === 'saving')
  const leave = () => leaveSetup(app, state, close)
  useBack(leave)
  const isAny = choices.category === ANY
  // Opened without a category, the photos are titled `addRegister` and the review `checkRegister`.
  // With whisky chosen, the same steps take `aiStockSetup` and `reviewAndEdit` from `TITLES`.
  const title = isAny ? (step === 'review' ? checkRegister : addRegister) : t[TITLES[step]]
  const top = <SectionScreenHeader title={title} onBack={leave} backTestId="ai-stock-back" />
  // Needs both: `show` can change the step without there being a review to draw.
  if (step === 'review' && review) return <ReviewStep top={top} state={state} review={review} close={close} />
  return (
    <Page
      pad="16px"
      top={top}
      bottom={step === 'photos' && state.hasPhotos && <ReadButton state={state} />}
      testId={`ai-stock-${step}`}
    >
      {step === 'kind' && <KindStep state={state} />}
      {step === 'size' && <SizeStep state={state} />}
      {step === 'column' && <ColumnStep state={state} />}
      {step === 'photos' && <PagesStep state={state} />}
      {step === 'reading' && <ReadingStep state={state} onLater={() => close()} onStop={leave} />}
      {step === 'sent' && <SentToTeam state={state} onEnd={() => close(true)} />}
      {step === 'queued' && <Queued onEnd={() => close(true)} />}
    </Page>
  )
})
