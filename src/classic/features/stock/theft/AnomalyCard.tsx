/*
 * Shows one anomaly and lets the user mark it as seen or dismiss it. Tapping the upper part opens
 * the details; the two buttons are there only while it isn't acknowledged. Both work on the one
 * answer that `TheftState` gives for this anomaly, so they share its saving state. Normally a
 * question comes first, and after a success a message is shown and the state is refreshed.
 */
import { observer } from 'mobx-react-lite'
import { ApproveOrReject } from '#classic/kit/forms/ApproveOrReject.tsx'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import type { App } from '#core/App.ts'
import { formatWholeSignedRupees } from '#core/money/amountText.ts'
import type { AnomalyAnswer } from '#data/stock/theft/AnomalyAnswer.ts'
import { TheftState } from '#data/stock/theft/TheftState.ts'
import { ANOMALY_TYPES, SEVERITIES } from '#data/stock/theft/theftKinds.ts'
import type { Anomaly } from '#data/stock/theft/theftRecords.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { showAnomaly } from './showAnomaly.tsx'
import { theftTexts } from './texts/index.ts'
import styles from './theft.module.css'
import { SEVERITY_TONES, SYMBOLS } from './theftLooks.ts'
import { SHOWN_MS } from './theftWords.ts'

/**
 * Keys of texts by the kind of answer, so that message and answer can't drift apart. A new kind
 * needs an entry here and in `FAILED`.
 */
const DONE = { acknowledge: 'acknowledged', dismiss: 'dismissed' } as const
const FAILED = { acknowledge: 'notAcknowledged', dismiss: 'notDismissed' } as const

/** Neither answer can be taken back. */
function ask(app: App, answer: AnomalyAnswer, kind: AnomalyAnswer['kind']) {
  // Called from a tap and not while drawing, where the hook `useTexts` can't be used.
  const t = app.get(Bhasha).of(theftTexts)
  // Has to come before the question: the card takes its words for success and failure from
  // `answer.kind`.
  answer.choose(kind)
  const words =
    kind === 'dismiss'
      ? {
          title: t.dismissAnomaly,
          text: t.askFalse,
          yes: t.dismiss,
          reason: { label: t.reasonOptional, lines: 1, isOptional: true },
        }
      : { title: t.markSeen, text: t.askSeen, yes: t.markSeen }
  return askSure({
    ...words,
    saving: answer.saving,
    // The kind is passed on from the call, so the sheet saves what it asked about. Only a
    // dismissal has a field for the reason, and that may stay empty.
    save: (_, reason) => answer.give(kind, reason),
    failed: t[FAILED[kind]],
    testId: `anomaly-${kind}`,
  })
}

export const AnomalyCard = observer(function AnomalyCard({ anomaly }: { anomaly: Anomaly }) {
  const t = useTexts(theftTexts)
  const dates = useDates()
  const app = useApp()
  const theft = app.get(TheftState)
  const now = useNow()
  const { id, type, severity, zScore, value, detectedAt } = anomaly
  const [label, symbol] = [t[ANOMALY_TYPES[type]], SYMBOLS[type]]
  const [tone, severityLabel] = [SEVERITY_TONES[severity], t[SEVERITIES[severity]]]
  // Comes from the state and isn't made here, so the card keeps no record of the saving itself.
  const answer = theft.answerTo(anomaly)
  // Reads `answer.kind` only when called, and so names the answer that was really given, even if
  // it was an earlier one.
  const tell = () => {
    SnackbarHelper.showSuccess(t[DONE[answer.kind]], SHOWN_MS)
    // Not waited for: the message stands whether or not the new list has come.
    void theft.refresh()
  }
  // A sheet that ends without a success tells nothing and refreshes nothing.
  const dismiss = async () => {
    if (await ask(app, answer, 'dismiss')) tell()
  }
  const markSeen = async () => {
    // What nobody knows of is looked up, and has been asked about.
    const isOpen = answer.saving.state === 'unknown'
    // With the outcome unknown, the earlier kind is given again, not `acknowledge`. After a
    // dismissal whose result never came, this button repeats the dismissal, and `tell` then says
    // dismissed. Otherwise the user is asked as usual.
    if (isOpen ? (await answer.give(answer.kind)) === 'saved' : await ask(app, answer, 'acknowledge')) tell()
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
          <span className={styles.text} data-lines="4">
            {anomaly.description}
          </span>
          <span className={styles.facts}>
            <Tag label={t.zScoreIs(zScore.toFixed(2))} ink={inkOf('var(--blue)')} fill={fillOf('var(--blue)')} />
            <Tag
              label={t.valueIs(formatWholeSignedRupees(value))}
              ink={inkOf('var(--orange)')}
              fill={fillOf('var(--orange)')}
            />
            <small>{dates.age(detectedAt, 'short', { now, justNow: t.zeroMinutes })}</small>
          </span>
        </Tap>
        {!anomaly.isAcknowledged && (
          <ApproveOrReject
            of={answer.saving}
            words={{ approve: t.markSeen, reject: t.dismiss }}
            failed={t[FAILED[answer.kind]]}
            testId={`anomaly-${id}`}
            onApprove={markSeen}
            onReject={dismiss}
          />
        )}
      </div>
    </Card>
  )
})
