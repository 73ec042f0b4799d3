/*
 * Lets one choose how, for which day and for which kind of goods a purchase is entered, and shows
 * what that day already holds. The shop comes from the selection; each shop gets its own
 * `PurchaseSetupState`, which loads stock and purchases and is read by the parts below. A tap on a
 * kind hands that state to `beginPurchase`, which opens the entry. Only if that ends with a
 * purchase does the screen close, with 'submitted'; otherwise one stays here with the same
 * choices.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { purchaseSummaryScreen } from '#classic/features/purchases/purchase-by-hand/screens.ts'
import { EntryDay } from '#classic/kit/dates/EntryDay.tsx'
import { KindCard } from '#classic/kit/goods/KindCard.tsx'
import { boughtTexts } from '#classic/kit/goods/texts/index.ts'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { pickTexts } from '#classic/kit/pick/texts/index.ts'
import { formatCompact, lakhs, thousands } from '#core/money/compactRupees.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { Segment } from '#kit/controls/Segment.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { BellIcon, CalendarIcon, CheckCircleIcon, ShopIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { CardSkeleton } from '#kit/layout/Skeleton.tsx'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { statusLook } from '#kit/theme/statusLook.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { beginPurchase } from './beginPurchase.ts'
import { PurchaseSetupState } from './PurchaseSetupState.ts'
import styles from './purchaseSetup.module.css'
import { purchaseSetupTexts } from './texts/index.ts'

/**
 * 'submitted' is the one result this screen can close with. Going back closes it without that
 * word.
 */
type Props = ScreenProps<object, 'submitted'>

/** The first step of a purchase. */
export default observer(function PurchaseEntrySetupScreen({ close }: Props) {
  const t = useTexts(purchaseSetupTexts)
  const { selectShop, selectShopExplained } = useTexts(salesTexts)
  // Taken out of its object and called bare, so `ensureLoaded` has to work without its `this`. The
  // same function as a dependency keeps the effect from running at each render.
  const { selectedShop, ensureLoaded } = useApp().get(ShopSelectionProvider)
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const top = (
    <SectionScreenHeader
      title={t.title}
      subtitle={selectedShop?.name}
      backTestId="buy-setup-back"
      onBack={close}
      actions={<BellIcon className={styles.bell} />}
    />
  )
  // The key ties the setup to its shop. Its state is created once per mount, so without the key a
  // change of shop would keep showing stock and purchases of the previous one.
  return (
    <Page pad="16px" top={top} testId="buy-setup">
      {selectedShop ? (
        <Setup key={selectedShop.id} shop={selectedShop} close={close} />
      ) : (
        <StateView icon={<ShopIcon />} title={selectShop} text={selectShopExplained} />
      )}
    </Page>
  )
})

/**
 * Id and name are all the state needs of a shop, so nothing more is asked for.
 */
interface SetupProps {
  shop: { readonly id: string; readonly name: string }
  close: Props['close']
}

const Setup = observer(function Setup({ shop, close }: SetupProps) {
  const app = useApp()
  const t = useTexts(purchaseSetupTexts)
  const { english, beer } = useTexts(olderTexts)
  const { retry } = useTexts(commonTexts)
  const { productsNotLoaded } = useTexts(pickTexts)
  const { date } = useDates()
  // As an initializer, the constructor runs on the first render only. Written as a plain argument,
  // it would build a new state with new loaders each time and throw it away.
  const [state] = useState(() => new PurchaseSetupState(app, shop))
  // `start` answers with its own end, which React calls as cleanup. That stops listening to stock
  // news and to changes of the day; dropping the return value would leave both running after the
  // screen is gone.
  useEffect(() => state.start(), [state])
  const { dayOfEntry, day, mode, goods, daysWithPurchases } = state
  // The values are those of `state.mode`, which begins as 'ai', so the second segment is marked at
  // first.
  const modes = [
    { value: 'manual', label: t.byHand, testId: 'buy-manual' },
    { value: 'ai', label: t.fromPhotos, testId: 'buy-ai' },
  ] as const
  // False has several causes: the entry was left, photos are still missing, or the bill was in the
  // books before. The screen stays in each case. When the photo entry sends him to manual entry,
  // the mode is switched in the state, and the segment here follows.
  const begin = async (kind: SaleKind) => {
    if (await beginPurchase(app, state, kind)) close('submitted')
  }
  // `hasLoaded` is asked before `hasFailed`: until it is true the placeholder stands there,
  // whatever else is set. After a failure only the two cards give way to the message with its
  // retry; mode, day and the purchases of the day remain usable.
  return (
    <div className={styles.setup}>
      <Segment look="v2" items={modes} value={mode} onPick={state.setMode} label={t.title} />
      <EntryDay of={dayOfEntry} hasData={(one) => daysWithPurchases.has(one)} />
      <p className={styles.day} data-testid="buy-day">
        <CalendarIcon width={18} />
        {t.purchaseDate(date(day, 'dd/MM/yyyy'))}
      </p>
      {!goods.hasLoaded ? (
        <CardSkeleton height={230} />
      ) : goods.hasFailed ? (
        <StateView
          kind="loadError"
          text={failureText(app.get(Bhasha), goods.failure, productsNotLoaded)}
          action={{ label: retry, onTap: state.loadGoods }}
        />
      ) : (
        <>
          <Kind state={state} kind="English" title={english} onTap={() => begin('English')} />
          <Kind state={state} kind="Beer" title={beer} onTap={() => begin('Beer')} />
        </>
      )}
      <Bought state={state} />
    </div>
  )
})

/**
 * The parts get the whole state and read from it while they render, so a change in what one of
 * them shows redraws it by itself.
 */
interface Of {
  state: PurchaseSetupState
}

const Kind = observer(function Kind({
  state,
  kind,
  ...props
}: Of & { kind: SaleKind; title: string; onTap: () => unknown }) {
  const { stockHere } = useTexts(purchaseSetupTexts)
  const { date } = useDates()
  // Counted over the goods of this kind only, and valued at cost price. A product without a cost
  // price enters with 0, so its bottles can be there without adding to the worth.
  const { bottles, worth } = state.totalOf(kind)
  // What couldn't be had is no empty shelf.
  const ifKnown = (figure: string) => (state.goods.stock ? figure : '—')
  // The dash replaces both figures together, since bottles and worth rest on the same stock. A
  // stock that is there but holds none of this kind still shows its 0.
  return (
    <KindCard
      {...props}
      kind={kind}
      sub={stockHere}
      bottles={ifKnown(`${bottles}`)}
      value={ifKnown(`₹${formatCompact(worth, [lakhs(1), thousands(1)])}`)}
      marks={<Tag tone="good" label={date(state.day, 'dd/MM')} />}
      testId={`buy-${kind}`}
    />
  )
})

/** So that nobody enters it again. */
const Bought = observer(function Bought({ state: { bought, day } }: Of) {
  // `bought` is replaced as a whole when the day changes. Reading it from the state in this
  // observer is what lets the new list appear.
  const t = useTexts(purchaseSetupTexts)
  const { historyNotLoaded } = useTexts(boughtTexts)
  const { date } = useDates()
  // A day without purchases draws no section at all, not even its heading. The day goes along to
  // the summary together with the purchase.
  return (
    <LoadView of={bought} failed={historyNotLoaded}>
      {(all) =>
        all.length > 0 && (
          <section className={styles.bought}>
            <h2>
              <CheckCircleIcon width={20} />
              <b>{date(day, 'dd/MM')}</b>
              <span data-testid="buy-bought">{t.purchaseCount(all.length)}</span>
            </h2>
            {all.map((purchase) => (
              <Purchase
                key={purchase.id}
                purchase={purchase}
                onTap={() => open(purchaseSummaryScreen, { entered: { purchase, day } })}
              />
            ))}
          </section>
        )
      }
    </LoadView>
  )
})

/**
 * One line of that day, made for recognising a delivery: vendor, receipt number, size, sum and
 * status. The sum is written in exact rupees, unlike the compact worth on the cards above.
 */
function Purchase({ purchase, onTap }: { purchase: StockPurchase; onTap: () => unknown }) {
  const t = useTexts(boughtTexts)
  const older = useTexts(olderTexts)
  // An empty vendor name gives way to a general word for a purchase, so the title is never blank.
  const { id, vendorName, receiptNumber, status, totalAmount, items } = purchase
  const { ink, fill } = statusLook('older', status)
  return (
    <Card pad={12} testId={`buy-bought-${id}`} onTap={onTap}>
      <Row
        inCard
        title={vendorName || t.purchase}
        sub={[receiptNumber, `${older.items(items.length)} · ${older.bottles(bottlesOf(purchase.items))}`]}
        side={
          <>
            <b>{formatExactRupees(totalAmount)}</b>
            <br />
            <Tag label={older[status]} ink={ink} fill={fill} />
          </>
        }
      />
    </Card>
  )
}
