import { observer } from 'mobx-react-lite'
import type { SaleKind, SizeStats } from '#classic/data/sales/sales/saleSizes.ts'
import { showSubmittedSales } from '#classic/features/sales/sales-summary/screens.ts'
import { ifKnown } from '#classic/kit/goods/ifKnown.ts'
import { KindPicture } from '#classic/kit/goods/KindPicture.tsx'
import { SizeRangeRow } from '#classic/kit/layout/SizeRangeRow.tsx'
import { formatCompact, lakhs, thousands } from '#core/money/rupees.ts'
import { formatDate } from '#core/time/dateText.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { BeerIcon, BottleIcon, StockIcon, WalletIcon } from '#kit/icons.ts'
import { Page } from '#kit/layout/Page.tsx'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { enterSale } from './enterSale.ts'
import { OnceSoldIsKnown } from './OnceSoldIsKnown.tsx'
import { SaleDayChoice } from './SaleDayChoice.tsx'
import type { SetupState } from './SetupState.ts'
import styles from './salesEntry.module.css'

type Props = ScreenProps<{ state: SetupState; kind: SaleKind }, 'submitted'>

/** Which bottles of one kind are entered. */
export default observer(function SalesCapacityScreen({ state, kind, close }: Props) {
  const { haptics } = useApp().platform
  const name = kind === 'Beer' ? 'Beer' : 'Whisky'
  const tap = async (stats: SizeStats) => {
    haptics.selection()
    const { label } = stats.range
    if (state.isSubmitted(stats, kind)) {
      await showSubmittedSales({ kind, range: label, records: state.sold.value ?? [] })
      // It may have been corrected from there.
      return state.reload()
    }
    if ((await enterSale(state, kind, label)) === 'submitted') close('submitted')
  }
  return (
    <Page
      look="older"
      pad="16px"
      testId="sale-sizes"
      top={<SectionScreenHeader title="Type of capacity" onBack={() => close()} />}
    >
      <div className={styles.setup}>
        <SaleDayChoice state={state} />
        <p className={styles.day}>
          Sales date: {formatDate(state.day, 'dd MMM yyyy')} <Tag tone="good" label={name} />
        </p>
        <KindPicture kind={kind} />
        <OnceSoldIsKnown state={state}>
          <div className={styles.sizes}>
            {state.statsOf(kind).map((stats) => {
              const { stock } = state.goods
              const { range, sizes, units, value } = stats
              const isDone = state.isSubmitted(stats, kind)
              const worth = formatCompact(value, [lakhs(1), thousands(0)])
              return (
                <SizeRangeRow
                  key={range.label}
                  icon={kind === 'Beer' ? <BeerIcon aria-hidden="true" /> : <BottleIcon aria-hidden="true" />}
                  title={`${range.label} ${name}`}
                  subtitle={sizes.join(', ')}
                  done={isDone}
                  {...(isDone
                    ? { status: 'Submitted', statusChecked: true }
                    : {
                        metrics: [
                          {
                            icon: <StockIcon aria-hidden="true" />,
                            text: ifKnown({ stock }, units),
                          },
                          { icon: <WalletIcon aria-hidden="true" />, text: ifKnown({ stock }, worth) },
                        ],
                      })}
                  chip={isDone ? 'View Summary' : 'Enter Sale'}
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
