import { observer } from 'mobx-react-lite'
import { formatAge } from '#classic/core/time/elapsed.ts'
import type { AnomalyAnswer } from '#classic/data/stock/theft/AnomalyAnswer.ts'
import { TheftState } from '#classic/data/stock/theft/TheftState.ts'
import { ANOMALY_TYPES, SEVERITIES } from '#classic/data/stock/theft/theftKinds.ts'
import type { Anomaly } from '#classic/data/stock/theft/theftRecords.ts'
import { ApproveOrReject } from '#classic/kit/forms/ApproveOrReject.tsx'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { showAnomaly } from './showAnomaly.tsx'
import styles from './theft.module.css'
import { SEVERITY_TONES, SYMBOLS } from './theftLooks.ts'
import { rupeesOf, SHOWN_MS } from './theftWords.ts'

const DONE = { acknowledge: 'Anomaly acknowledged', dismiss: 'Anomaly dismissed' } as const
const FAILED = { acknowledge: 'Failed to acknowledge', dismiss: 'Failed to dismiss' } as const

function askToDismiss(answer: AnomalyAnswer) {
  answer.choose('dismiss')
  return askSure({
    title: 'Dismiss Anomaly',
    text: 'Are you sure this is a false positive?',
    reason: { label: 'Reason (optional)', lines: 1, isOptional: true },
    yes: 'Dismiss',
    no: 'Cancel',
    saving: answer.saving,
    save: (_, reason) => answer.give('dismiss', reason),
    refused: () => FAILED.dismiss,
    testId: 'anomaly-dismiss',
  })
}

export const AnomalyCard = observer(function AnomalyCard({ anomaly }: { anomaly: Anomaly }) {
  const theft = useApp().get(TheftState)
  const now = useNow()
  const { id, type, severity, zScore, value, detectedAt } = anomaly
  const [label, symbol] = [ANOMALY_TYPES[type], SYMBOLS[type]]
  const [tone, severityLabel] = [SEVERITY_TONES[severity], SEVERITIES[severity]]
  const answer = theft.answerTo(anomaly)
  const tell = () => {
    SnackbarHelper.showSuccess(DONE[answer.kind], SHOWN_MS)
    void theft.refresh()
  }
  const dismiss = async () => {
    if (await askToDismiss(answer)) tell()
  }
  const investigate = async () => {
    if ((await answer.give('acknowledge')) === 'saved') tell()
  }
  return (
    <Card pad={14} line={`rgb(from ${tone} r g b / 30%)`} testId={`anomaly-${id}`}>
      <div className={styles.card}>
        <Tap className={styles.more} testId={`anomaly-${id}-more`} onTap={() => showAnomaly(anomaly)}>
          <Row
            inCard
            lead={<IconBox icon={symbol} fill={fillOf(tone)} />}
            title={label}
            sub={anomaly.shopName}
            side={<Tag label={severityLabel} ink={inkOf(tone)} fill={fillOf(tone)} />}
          />
          <span className={styles.text}>{anomaly.description}</span>
          <span className={styles.facts}>
            <Tag label={`Z-Score: ${zScore.toFixed(2)}`} ink={inkOf('var(--blue)')} fill={fillOf('var(--blue)')} />
            <Tag label={`Value: ${rupeesOf(value)}`} ink={inkOf('var(--orange)')} fill={fillOf('var(--orange)')} />
            <small>{formatAge(detectedAt, 'short', { now, justNow: '0m ago' })}</small>
          </span>
        </Tap>
        {!anomaly.isAcknowledged && (
          <ApproveOrReject
            of={answer.saving}
            words={{ approve: 'Investigate', reject: 'Dismiss' }}
            refused={() => FAILED[answer.kind]}
            testId={`anomaly-${id}`}
            onApprove={investigate}
            onReject={dismiss}
          />
        )}
      </div>
    </Card>
  )
})
