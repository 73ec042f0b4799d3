/*
 * Lets the user pick the size range whose pages come next, with one row per range showing bottles
 * and worth. The figures are worked out from the loaded goods on each render, so as an observer
 * the step follows them as they arrive. A tap writes the range into the choices held by the state,
 * and the submissions above the rows use that same choice to mark their matching records.
 */
import { observer } from 'mobx-react-lite'
import { ifKnown } from '#classic/kit/goods/ifKnown.ts'
import { KindPicture } from '#classic/kit/goods/KindPicture.tsx'
import { SizeRangeRow } from '#classic/kit/layout/SizeRangeRow.tsx'
import { sizeStats } from '#data/stock/products/goodsKind.ts'
import { shownPrice } from '#data/stock/products/prices.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { BottleIcon, StockIcon, WalletIcon } from '#kit/icons.ts'
import { CardSkeleton } from '#kit/layout/Skeleton.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { kindName } from '../choices.ts'
import type { StockSetupState } from '../StockSetupState.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { compactAmount, isFiled } from './KindStep.tsx'
import { PendingSubmissions } from './PendingSubmissions.tsx'
import styles from './steps.module.css'

/** Which bottles the pages are about: each size has pages of its own. */
export const SizeStep = observer(function SizeStep({ state }: { state: StockSetupState }) {
  const t = useTexts(stockSetupTexts)
  const older = useTexts(olderTexts)
  const { haptics } = useApp().platform
  const { choices, goods, shop } = state
  const ranges = useTexts(sizeRangeTexts)
  const name = kindName(older, choices)
  // Takes the label of a range, not its translated name. Records are compared with the same value
  // in PendingSubmissions, so a translated name here would leave them without their highlight.
  const choose = (size: string) => {
    haptics.medium()
    state.choose({ size }, 'column')
  }
  // The skeleton stands only while loading with no products yet: a reload with products already
  // there keeps the rows on screen. Only products that pass isFiled are counted, and each figure
  // goes through ifKnown together with the goods it rests on.
  return (
    <div className={styles.step}>
      <p className={styles.band}>
        {`${t.aiStockSetup} · ${shop.name}`} <Tag label={name} />
      </p>
      <PendingSubmissions records={state.waiting} highlightSize={choices.size} />
      <KindPicture kind="English" />
      {goods.isLoading && goods.products.length === 0 ? (
        <CardSkeleton height={230} />
      ) : (
        sizeStats('English', goods.products.filter(isFiled), goods.stock, shownPrice).map(
          ({ range, bottles, worth }) => (
            <SizeRangeRow
              key={range.label}
              icon={<BottleIcon />}
              title={`${rangeName(ranges, range.label)} ${name}`}
              metrics={[
                { icon: <StockIcon />, text: ifKnown(goods, bottles) },
                { icon: <WalletIcon />, text: ifKnown(goods, `₹${compactAmount(worth)}`) },
              ]}
              chip={older.view}
              testId={`ai-stock-size-${range.order}`}
              onTap={() => choose(range.label)}
            />
          ),
        )
      )}
    </div>
  )
})
