import { observer } from 'mobx-react-lite'
import { CustomButton } from '#kit/controls/Button.tsx'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { ForwardIcon } from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'
import { categoryLabel } from '../choices.ts'
import type { StockSetupState } from '../StockSetupState.ts'
import styles from './steps.module.css'

const COLUMNS = [
  { key: 'opening', title: 'Opening Stock', text: 'Use the Opening column — best for initial stock setup' },
  { key: 'total', title: 'Total Stock', text: 'Opening + Receipts — use when receipts are included' },
  { key: 'closing', title: 'Closing Stock', text: 'End of day stock — after all sales deducted' },
]

/** Which of the register's figures stands on the shelves. */
export const ColumnStep = observer(function ColumnStep({ state }: { state: StockSetupState }) {
  const { haptics } = useApp().platform
  const { choices, shop } = state
  return (
    <div className={styles.step}>
      <p className={styles.band}>{[categoryLabel(choices), choices.size, shop.name].filter(Boolean).join(' · ')}</p>
      <div>
        <h2>Which stock column to use?</h2>
        <p className={styles.soft}>Choose which register column the AI should read for stock quantities</p>
      </div>
      {COLUMNS.map(({ key, title, text }) => (
        <PickLine
          key={key}
          group="ai-stock-column"
          isPicked={choices.column === key}
          testId={`ai-stock-column-${key}`}
          title={
            <>
              {title} {key === 'opening' && <Tag tone="good" label="Recommended" />}
            </>
          }
          sub={text}
          onPick={() => {
            haptics.selection()
            state.choose({ column: key }, 'column')
          }}
        />
      ))}
      <CustomButton
        label="Next"
        icon={<ForwardIcon width={20} height={20} aria-hidden="true" />}
        isIconLast
        haptic="selection"
        testId="ai-stock-next"
        onTap={() => state.show('photos')}
      />
    </div>
  )
})
