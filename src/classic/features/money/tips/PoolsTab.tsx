import { observer } from 'mobx-react-lite'
import type { TipsState } from '#classic/data/money/tips/TipsState.ts'
import { DISTRIBUTION_METHODS, type TipPool } from '#classic/data/money/tips/tipRecords.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { Button } from '#kit/controls/Button.tsx'
import { GroupIcon, WarningIcon } from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import styles from './tips.module.css'

const PURPLE = 'var(--purple)'

export const PoolsTab = observer(function PoolsTab({ tips }: { tips: TipsState }) {
  const { pools } = tips
  return (
    <div className={styles.page}>
      <header>
        <h2>Active Pools</h2>
        <Button
          look="older"
          kind="text"
          label="+ Create Pool"
          testId="tips-new-pool"
          onTap={() => SnackbarHelper.showInfo('Create Pool - Coming soon')}
        />
      </header>
      <LoadView
        of={pools}
        failed={pools.why ?? 'Failed to fetch pools'}
        icon={<WarningIcon width={40} height={40} color="var(--red-live)" />}
        failedTestId="tips-pools-failed"
        empty={
          <Card>
            <StateView
              look="older"
              icon={<GroupIcon width={48} height={48} />}
              title="No active pools"
              text="Create a pool to start pooling tips"
            />
          </Card>
        }
      >
        {(all) => all.map((pool) => <PoolCard key={pool.id} pool={pool} tips={tips} />)}
      </LoadView>
    </div>
  )
})

const PoolCard = observer(function PoolCard({ pool, tips }: { pool: TipPool; tips: TipsState }) {
  const { id, name, distributionMethod, employees, totalAmount } = pool
  const saving = tips.closingOf(pool)
  const close = async () => {
    const isClosed = await askSure({
      title: 'Close Pool?',
      text: `This will finalize the pool "${name}" and prepare tips for distribution.`,
      yes: 'Close Pool',
      no: 'Cancel',
      saving,
      save: () => tips.close(pool),
      testId: 'pool-close',
    })
    if (isClosed) SnackbarHelper.showSuccess('Pool closed successfully!')
  }
  const preview = () => {
    tips.preview(pool)
    SnackbarHelper.showInfo(`Preview for ${name}`)
  }
  return (
    <Card pad={12} testId={`pool-${id}`}>
      <div className={styles.card}>
        <Row
          inCard
          lead={
            <IconBox
              icon={<GroupIcon width={22} height={22} aria-hidden="true" />}
              tone={inkOf(PURPLE)}
              fill={fillOf(PURPLE)}
            />
          }
          title={name}
          sub={`${DISTRIBUTION_METHODS[distributionMethod]} - ${employees.length} employees`}
          side={<Amount text={formatWholeRupees(totalAmount)} tone={PURPLE} />}
        />
        <SideBySide>
          <Button look="older" kind="outlined" label="Preview" testId={`pool-${id}-preview`} onTap={preview} />
          <Button
            look="older"
            label="Close Pool"
            busy={saving.state === 'saving'}
            testId={`pool-${id}-close`}
            onTap={saving.state === 'saved' ? undefined : close}
          />
        </SideBySide>
      </div>
    </Card>
  )
})
