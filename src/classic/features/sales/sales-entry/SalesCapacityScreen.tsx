/*
 * Lists the size ranges of one kind that are in stock, and leads from a row to the entry of its
 * sale or, if that was submitted, to its summary. The state comes from the set-up screen and is
 * shared with it, so a change of day or mode here holds there too. Rows are worked out from that
 * state at each render, and a reload of the day's sheets redraws them.
 */
import { observer } from 'mobx-react-lite'
import { showSubmittedSales } from '#classic/features/sales/sales-summary/screens.ts'
import { ifKnown } from '#classic/kit/goods/ifKnown.ts'
import { KindPicture } from '#classic/kit/goods/KindPicture.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SizeRangeRow } from '#classic/kit/layout/SizeRangeRow.tsx'
import { formatCompact, lakhs, thousands } from '#core/money/compactRupees.ts'
import type { SaleKind, SizeStats } from '#data/stock/products/goodsKind.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { BeerIcon, BottleIcon, StockIcon, WalletIcon } from '#kit/icons.ts'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { enterSale } from './enterSale.ts'
import { OnceSoldIsKnown } from './OnceSoldIsKnown.tsx'
import { SaleDayChoice } from './SaleDayChoice.tsx'
import type { SetupState } from './SetupState.ts'
import styles from './salesEntry.module.css'
import { saleEntryTexts } from './texts/index.ts'

/**
 * 'submitted' is the result that tells the set-up screen to fetch the day's sheets again.
 */
type Props = ScreenProps<{ state: SetupState; kind: SaleKind }, 'submitted'>

/** Which bottles of one kind are entered. */
export default observer(function SalesCapacityScreen({ state, kind, close }: Props) {
  const { haptics } = useApp().platform
  const t = useTexts(saleEntryTexts)
  const { beer, whisky } = useTexts(olderTexts)
  const ranges = useTexts(sizeRangeTexts)
  const { date } = useDates()
  // The kind 'English' is shown under the whisky text; only 'Beer' has the other one.
  const name = kind === 'Beer' ? beer : whisky
  const tap = async (stats: SizeStats) => {
    haptics.selection()
    // Both ways on take the range by its label, for example '750ml (Full)', and not the object
    // that the state compares.
    const { label } = stats.range
    // Asked at the tap and not taken from the drawn row, so the sheets known at that moment
    // decide. While they are unknown, the range counts as not submitted.
    if (state.isSubmitted(stats, kind)) {
      await showSubmittedSales({ kind, range: label, records: state.sold.value ?? [] })
      // A sale may have been corrected from there.
      return state.reload()
    }
    // No reload here: closing with 'submitted' makes the set-up screen do it, on the same state.
    // With any other end the list stays open as it was.
    if ((await enterSale(state, kind, label)) === 'submitted') close('submitted')
  }
  return (
    <Page pad="16px" testId="sale-sizes" top={<SectionScreenHeader title={t.capacityType} onBack={close} />}>
      <div className={styles.setup}>
        <SaleDayChoice state={state} />
        <p className={styles.day}>
          {t.salesDate(date(state.day, 'dd MMM yyyy'))} <Tag tone="good" label={name} />
        </p>
        <KindPicture kind={kind} />
        <OnceSoldIsKnown state={state}>
          <div className={shared.stack8}>
            {state.statsOf(kind).map((stats) => {
              // Handed to `ifKnown` below together with each figure, because a count or a worth
              // means nothing without the stock it was taken from.
              const { stock } = state.goods
              const { range, sizes, bottles, worth } = stats
              // Decides the whole look of the row: a submitted range shows its status in place of
              // bottles and worth, and its chip offers the summary in place of the entry.
              const isDone = state.isSubmitted(stats, kind)
              return (
                <SizeRangeRow
                  key={range.label}
                  icon={kind === 'Beer' ? <BeerIcon /> : <BottleIcon />}
                  title={`${rangeName(ranges, range.label)} ${name}`}
                  subtitle={sizes.join(', ')}
                  done={isDone}
                  {...(isDone
                    ? { status: t.submitted, statusChecked: true }
                    : {
                        metrics: [
                          { icon: <StockIcon />, text: ifKnown({ stock }, bottles) },
                          // Beside a bottle's size "1.2L" alone would be litres.
                          {
                            icon: <WalletIcon />,
                            text: ifKnown({ stock }, `₹${formatCompact(worth, [lakhs(1), thousands(0)])}`),
                          },
                        ],
                      })}
                  chip={isDone ? t.viewSummary : t.enterSale}
                  chipDone={isDone}
                  testId={`sale-size-${range.order}`}
                  onTap={() => tap(stats)}
                />
              )
            })}
          </div>
        </OnceSoldIsKnown>
      </div>
    </Page>
  )
})
