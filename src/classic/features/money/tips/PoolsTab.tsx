/*
 * Draws the pools of a `TipsState` as cards, from which a pool can be closed or its split looked
 * at beforehand. `TipsList` handles loading, failure and the empty list, and hands over the loaded
 * pools. Closing runs through `askSure`, and the dialog and the card share one saving state taken
 * from `tips`. The preview is separate: it is loaded by pool id when its message is shown and is
 * not kept in `tips`.
 */
import { observer } from 'mobx-react-lite'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { tell } from '#classic/kit/stack/tell.tsx'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { Load } from '#core/async/Load.ts'
import { formatExactRupees, formatWholeRupees } from '#core/money/rupees.ts'
import { TipsService } from '#data/money/tips/TipsService.ts'
import type { TipsState } from '#data/money/tips/TipsState.ts'
import type { TipPool } from '#data/money/tips/tipRecords.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { GroupIcon } from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { moneyTexts } from '../texts/index.ts'
import { TipsList } from './TipsList.tsx'
import styles from './tips.module.css'

const PURPLE = 'var(--purple)'

export const PoolsTab = observer(function PoolsTab({ tips }: { tips: TipsState }) {
  const t = useTexts(moneyTexts)
  return (
    <div className={styles.page}>
      <h2>{t.activePools}</h2>
      <TipsList
        of={tips.pools}
        notLoaded={t.poolsNotLoaded}
        failedTestId="tips-pools-failed"
        none={{ Icon: GroupIcon, title: t.noPools }}
      >
        {(all) => all.map((pool) => <PoolCard key={pool.id} pool={pool} tips={tips} />)}
      </TipsList>
    </div>
  )
})

/**
 * An observer of its own, so a change in the saving state of one pool redraws that card and not
 * the list around it.
 */
const PoolCard = observer(function PoolCard({ pool, tips }: { pool: TipPool; tips: TipsState }) {
  const t = useTexts(moneyTexts)
  const { id, name, distributionMethod, employees, totalAmount } = pool
  // The dialog and the button below both read this object: 'saving' makes the button busy, and
  // 'saved' takes its tap away, so a pool that is already closed but still listed can't be closed
  // again.
  const saving = tips.closingOf(pool)
  const close = async () => {
    // The text for a failure goes along with `save`, so nothing here handles an error; the code
    // below only learns whether the pool was closed.
    const isClosed = await askSure({
      title: t.askClosePool,
      text: t.closePoolExplained(name),
      yes: t.closePool,
      saving,
      save: () => tips.close(pool),
      failed: t.poolNotClosed,
      testId: 'pool-close',
    })
    if (isClosed) SnackbarHelper.showSuccess(t.poolClosed)
  }
  // `distributionMethod` is itself a key of the texts, so a new method needs a text under the very
  // same name.
  return (
    <Card pad={12} testId={`pool-${id}`}>
      <div className={styles.card}>
        <Row
          inCard
          lead={<IconBox icon={<GroupIcon width={22} />} tone={inkOf(PURPLE)} fill={fillOf(PURPLE)} />}
          title={name}
          sub={`${t[distributionMethod]} - ${t.employees(employees.length)}`}
          side={<Amount text={formatWholeRupees(totalAmount)} tone={PURPLE} />}
        />
        <SideBySide>
          <CustomButton
            kind="outlined"
            label={t.preview}
            testId={`pool-${id}-preview`}
            onTap={() => tell(t.previewFor(name), <Shares poolId={id} />)}
          />
          <CustomButton
            label={t.closePool}
            busy={saving.state === 'saving'}
            testId={`pool-${id}-close`}
            onTap={saving.state === 'saved' ? undefined : close}
          />
        </SideBySide>
      </div>
    </Card>
  )
})

/** Who would get what, as the pool stands now. */
const Shares = observer(function Shares({ poolId }: { poolId: string }) {
  // The id is the dependency: another pool gets a new `Load` instead of the shares of the one
  // before.
  const shares = useLoad((app) => new Load(app, () => app.get(TipsService).getDistributionPreview(poolId)), [poolId])
  return (
    <LoadView of={shares} saysWhy>
      {(all) =>
        all.map(({ id, employeeName, shareAmount }) => (
          <KeyValue key={id} line label={employeeName} value={formatExactRupees(shareAmount)} />
        ))
      }
    </LoadView>
  )
})
