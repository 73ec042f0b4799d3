/*
 * Lets him choose between spirits and beer, each on a card with the shop's present goods of that
 * kind. The cards wait for the goods to load. A tap writes the category into the shared setup
 * state and names the next step in the same call, which isn't the same for both kinds.
 */
import { observer } from 'mobx-react-lite'
import { ifKnown } from '#classic/kit/goods/ifKnown.ts'
import { KindCard } from '#classic/kit/goods/KindCard.tsx'
import { formatCompact, lakhs, thousands } from '#core/money/compactRupees.ts'
import { goodsOf, type SaleKind } from '#data/stock/products/goodsKind.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { priceOf, worthOfShelf } from '#data/stock/products/prices.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { CardSkeleton } from '#kit/layout/Skeleton.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { StockSetupState } from '../StockSetupState.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { PendingSubmissions } from './PendingSubmissions.tsx'
import styles from './steps.module.css'

/** Which kind of drink the register is about. */
export const KindStep = observer(function KindStep({ state }: { state: StockSetupState }) {
  const t = useTexts(stockSetupTexts)
  return (
    <div className={styles.step}>
      <p className={styles.band}>{`${t.aiStockSetup} · ${state.shop.name}`}</p>
      <PendingSubmissions records={state.pending} />
      {state.goods.isLoading ? (
        <CardSkeleton height={230} />
      ) : (
        <>
          <KindOfDrink state={state} kind="English" />
          <KindOfDrink state={state} kind="Beer" />
        </>
      )}
    </div>
  )
})

/** What nobody has put into a category is no page's goods: a page is all spirits or all beer. */
export const isFiled = ({ category }: Product): boolean => Boolean(category?.name)

/**
 * Gives the amount without the rupee sign; the card below puts it in front.
 */
export const compactAmount = (rupees: number): string => formatCompact(rupees, [lakhs(1), thousands(1)])

const KindOfDrink = observer(function KindOfDrink({ state, kind }: { state: StockSetupState; kind: SaleKind }) {
  const t = useTexts(stockSetupTexts)
  const older = useTexts(olderTexts)
  const { haptics } = useApp().platform
  const { goods } = state
  // Products without a category are taken out before the split, so they add to neither card, in
  // count, bottles or worth.
  const own = goodsOf(kind, goods.products.filter(isFiled))
  const { bottles, worth } = worthOfShelf(own, goods.stock, priceOf)
  // The count, like the bottles and the worth below, goes through ifKnown together with the goods,
  // so that it depends on what is known of them and not on the number alone.
  const count = ifKnown(goods, older.products(own.length))
  const isBeer = kind === 'Beer'
  const choose = () => {
    haptics.medium()
    // Beer goes straight to the photos, while spirits are asked for their size first. The size is
    // set anew in the same call, so one picked earlier for the other kind isn't carried along.
    // "Whisky" stands here for the whole card of spirits.
    state.choose({ category: isBeer ? 'Beer' : 'Whisky', size: '' }, isBeer ? 'photos' : 'size')
  }
  return (
    <KindCard
      kind={kind}
      marks={<Tag label="AI" />}
      title={isBeer ? older.beer : t.spirits}
      sub={isBeer ? count : `${t.spiritsAre} • ${count}`}
      bottles={ifKnown(goods, bottles)}
      value={ifKnown(goods, `₹${compactAmount(worth)}`)}
      testId={`ai-stock-kind-${kind}`}
      onTap={choose}
    />
  )
})
