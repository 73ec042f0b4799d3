/*
 * The first choice of the AI stock setup: two cards, one for beer and one for all other spirits,
 * each with its count of products, bottles and their value. Pending submissions stand above them
 * and are shown even while the goods still load. A tap on a card writes the choice into the shared
 * setup state, which also names the step that follows.
 */
import { observer } from 'mobx-react-lite'
import { formatCompact, lakhs, thousands } from '#core/money/rupees.ts'
import type { SaleKind } from '#data/sales/saleSizes.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { KindPicture } from '#kit/goods/KindPicture.tsx'
import { StockIcon, WalletIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { CardSkeleton } from '#kit/layout/Skeleton.tsx'
import { useApp } from '#l10n/useApp.ts'
import type { StockSetupState } from '../StockSetupState.ts'
import { PendingSubmissions } from './PendingSubmissions.tsx'
import { kindFigures } from './shelfFigures.ts'
import styles from './steps.module.css'

/** Which kind of drink the register is about. */
export const KindStep = observer(function KindStep({ state }: { state: StockSetupState }) {
  return (
    <div className={styles.step}>
      <p className={styles.band}>AI Stock Setup · {state.shop.name}</p>
      <PendingSubmissions records={state.pending} />
      {state.goods.isLoading ? (
        <CardSkeleton height={230} />
      ) : (
        <>
          <KindCard state={state} kind="English" />
          <KindCard state={state} kind="Beer" />
        </>
      )}
    </div>
  )
})

/**
 * Lakh is handed over before thousand, the larger unit first.
 */
export const compactAmount = (rupees: number): string => formatCompact(rupees, [lakhs(1), thousands(1)])

/**
 * Draws one kind. It is mounted only once the goods have stopped loading, so its figures aren't
 * reckoned from a list still on its way.
 */
const KindCard = observer(function KindCard({ state, kind }: { state: StockSetupState; kind: SaleKind }) {
  const { haptics } = useApp().platform
  const { products, bottles, value } = kindFigures(kind, state.goods)
  const isBeer = kind === 'Beer'
  const choose = () => {
    haptics.medium()
    // Beer goes straight to the photos. The other card covers several spirits but starts with the
    // category Whisky, and goes to the choice of a size first.
    state.choose({ category: isBeer ? 'Beer' : 'Whisky', size: '' }, isBeer ? 'photos' : 'size')
  }
  return (
    <Card look="older" pad={0} testId={`ai-stock-kind-${kind}`} onTap={choose}>
      <KindPicture kind={kind}>
        <Tag label="AI" />
      </KindPicture>
      <span className={styles.kind}>
        <b>{isBeer ? 'Beer' : 'Whisky & Spirits'}</b>
        <small>{isBeer ? `${products} products` : `Whisky, Vodka, Rum, Gin & more • ${products} products`}</small>
        <span>
          <StockIcon width={18} height={18} aria-hidden="true" />
          {bottles}
          <WalletIcon width={18} height={18} aria-hidden="true" />
          {compactAmount(value)}
        </span>
      </span>
    </Card>
  )
})
