/*
 * Asks which of three figures in the register is to be taken as the stock. A tap stores the choice
 * in the shared setup state, which marks the picked line again, and the button below leads on to
 * the photos. The choice itself doesn't leave this step.
 */
import { observer } from 'mobx-react-lite'
import { CustomButton } from '#kit/controls/Button.tsx'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { ForwardIcon } from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { kindName } from '../choices.ts'
import type { StockSetupState } from '../StockSetupState.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { PendingSubmissions } from './PendingSubmissions.tsx'
import styles from './steps.module.css'

/**
 * The lines are shown in this order. Each key also finds its texts, as "total" and
 * "totalExplained", so another column needs both of them.
 */
const COLUMNS = ['opening', 'total', 'closing'] as const

/** Which of the register's figures stands on the shelves. */
export const ColumnStep = observer(function ColumnStep({ state }: { state: StockSetupState }) {
  const t = useTexts(stockSetupTexts)
  const older = useTexts(olderTexts)
  const { haptics } = useApp().platform
  const ranges = useTexts(sizeRangeTexts)
  // Both come from the shared state. The band at the top leaves out parts that are empty, so
  // without a size name it shows the kind and the shop with a single dot between them.
  const { choices, shop } = state
  return (
    <div className={styles.step}>
      <p className={styles.band}>
        {[kindName(older, choices), rangeName(ranges, choices.size), shop.name].filter(Boolean).join(' · ')}
      </p>
      <PendingSubmissions records={state.waiting} highlightSize={choices.size} />
      <div>
        <h2>{t.whichColumn}</h2>
        <p className={shared.soft14}>{t.whichColumnExplained}</p>
      </div>
      {COLUMNS.map((key) => (
        <PickLine
          key={key}
          group="ai-stock-column"
          isPicked={choices.column === key}
          testId={`ai-stock-column-${key}`}
          title={
            <>
              {t[key]} {key === 'opening' && <Tag tone="good" label={t.recommended} />}
            </>
          }
          sub={t[`${key}Explained`]}
          onPick={() => {
            haptics.selection()
            // The second argument names this same step, where the kind's step passes the one that
            // follows. So he can change his mind before he taps the button.
            state.choose({ column: key }, 'column')
          }}
        />
      ))}
      <CustomButton
        label={t.next}
        icon={<ForwardIcon />}
        isIconLast
        haptic="selection"
        testId="ai-stock-next"
        onTap={() => state.show('photos')}
      />
    </div>
  )
})
