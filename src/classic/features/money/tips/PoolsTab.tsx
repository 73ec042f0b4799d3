import { observer } from 'mobx-react-lite'
import type { TipsState } from '#classic/data/money/tips/TipsState.ts'
import type { TipPool } from '#classic/data/money/tips/tipRecords.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { Button } from '#kit/controls/Button.tsx'
import { GroupIcon } from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { moneyTexts } from '../texts/index.ts'
import { TipsList } from './TipsList.tsx'
import styles from './tips.module.css'

const PURPLE = 'var(--purple)'

export const PoolsTab = observer(function PoolsTab({ tips }: { tips: TipsState }) {
  const t = useTexts(moneyTexts)
  return (
    <div className={styles.page}>
      <header>
        <h2>{t.activePools}</h2>
        <Button
          look="older"
          kind="text"
          label={t.createPool}
          testId="tips-new-pool"
          onTap={() => SnackbarHelper.showInfo(t.createPoolSoon)}
        />
      </header>
      <TipsList
        of={tips.pools}
        notLoaded={t.poolsNotLoaded}
        failedTestId="tips-pools-failed"
        none={{ Icon: GroupIcon, title: t.noPools, text: t.createFirstPool }}
      >
        {(all) => all.map((pool) => <PoolCard key={pool.id} pool={pool} tips={tips} />)}
      </TipsList>
    </div>
  )
})

const PoolCard = observer(function PoolCard({ pool, tips }: { pool: TipPool; tips: TipsState }) {
  const t = useTexts(moneyTexts)
  const common = useTexts(commonTexts)
  const { id, name, distributionMethod, employees, totalAmount } = pool
  const saving = tips.closingOf(pool)
  const close = async () => {
    const isClosed = await askSure({
      title: t.askClosePool,
      text: t.closePoolExplained(name),
      yes: t.closePool,
      no: common.cancel,
      saving,
      save: () => tips.close(pool),
      failed: t.poolNotClosed,
      testId: 'pool-close',
    })
    if (isClosed) SnackbarHelper.showSuccess(t.poolClosed)
  }
  const preview = () => {
    tips.preview(pool)
    SnackbarHelper.showInfo(t.previewFor(name))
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
          sub={`${t[distributionMethod]} - ${t.employees(employees.length)}`}
          side={<Amount text={formatWholeRupees(totalAmount)} tone={PURPLE} />}
        />
        <SideBySide>
          <Button look="older" kind="outlined" label={t.preview} testId={`pool-${id}-preview`} onTap={preview} />
          <Button
            look="older"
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
